import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { ConversationsService } from './conversations.service';

it('keeps a draft that is typed after the return from another chat', () => {
  const conversations = TestBed.inject(ConversationsService);
  const first = conversations.open(1);
  conversations.open(2);
  first.draft.set('Hasta mañana');

  expect(conversations.open(1).draft()).toBe('Hasta mañana');
  expect(conversations.open(2).draft()).toBe('');
});
