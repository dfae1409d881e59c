/*
 * Checks whether two openings of one id share a conversation, by writing a draft through the first
 * and reading it through the second.
 */
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { ConversationsService } from './conversations.service';

it('opens the same conversation again only where it holds a draft', () => {
  const conversations = TestBed.inject(ConversationsService);
  const chats = [0, 1].map((id) => conversations.open(id));
  chats[0]!.draft.set('Hasta mañana');

  const [first, second] = [0, 1].map((id) => conversations.open(id));
  expect(first!.draft()).toBe('Hasta mañana');
  // Chat 1 had no draft when it was opened again, so this text must not reach `second`.
  chats[1]!.draft.set('Tarde');
  expect(second!.draft()).toBe('');
});
