import { createEnvironmentInjector, DestroyRef, EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { ConversationsService } from './conversations.service';

const openScreen = () => createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));

it('keeps what is typed while its screen lives, and after that only a draft', () => {
  const conversations = TestBed.inject(ConversationsService);
  const screens = [openScreen(), openScreen()];
  const chats = screens.map((screen, at) => conversations.open(at, screen.get(DestroyRef)));
  chats[0]!.draft.set('Hasta mañana');
  for (const screen of screens) screen.destroy();

  const [first, second] = [0, 1].map((id) => conversations.open(id, openScreen().get(DestroyRef)));
  expect(first!.draft()).toBe('Hasta mañana');
  chats[1]!.draft.set('Tarde');
  expect(second!.draft()).toBe('');
});
