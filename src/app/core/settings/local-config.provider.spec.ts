/*
 * Checks the device settings through localStorage, which is emptied before each test. The cases
 * cover how one raw text reads through three getters, how a change of user clears the lists, and
 * how the stored password decides the sign-in.
 */
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it } from 'vitest';
import { STORAGE_KEY_NOTIFICATIONS, STORAGE_KEY_PASS, storageKeyObjectFilterTask } from './keys';
import { LocalConfigProvider } from './local-config.provider';

let settings: LocalConfigProvider;

beforeEach(() => {
  localStorage.clear();
  settings = TestBed.inject(LocalConfigProvider);
});

describe('a stored text', () => {
  // Only '' and '0' turn a flag off, so even 'null' counts as on. Notifications are on for '1' or
  // no text, and broken JSON gives null.
  it.each([
    // text, as a flag, as the notifications setting, as an object
    [null, false, true, null],
    ['', false, true, null],
    ['0', false, false, 0],
    ['1', true, true, 1],
    ['true', true, false, true],
    ['null', true, false, null],
    ['{"cut off', true, false, null],
  ])('%j reads as %j, %j, %j', (text, flag, notifications, object) => {
    const key = STORAGE_KEY_NOTIFICATIONS;
    if (text !== null) localStorage.setItem(key, text);
    expect([settings.getFlag(key), settings.getNotifications(), settings.getObject(key)]).toEqual([
      flag,
      notifications,
      object,
    ]);
  });
});

it('shows a list as it was left to the same user only', () => {
  const filterFor = (user: string) => {
    settings.setUser(user);
    return settings.getObject(storageKeyObjectFilterTask);
  };
  filterFor('demo');
  settings.setObject(storageKeyObjectFilterTask, 2);
  // The order matters: the first 'demo' is no change of user, 'ana' removes the 2, and it stays
  // gone when 'demo' returns.
  expect(['demo', 'ana', 'demo'].map(filterFor)).toEqual([2, null, null]);
});

it('counts as signed in while a password is stored, never in clear', async () => {
  expect(settings.isLogin()).toBe(false);
  await settings.setPass('secreto');
  expect([settings.isLogin(), settings.getPass()]).toEqual([true, 'secreto']);
  expect(localStorage.getItem(STORAGE_KEY_PASS)).not.toContain('secreto');
  // An empty password skips encryption and is stored as '', which signs the user out.
  await settings.setPass('');
  expect([settings.isLogin(), localStorage.getItem(STORAGE_KEY_PASS)]).toEqual([false, '']);
});
