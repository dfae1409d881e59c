/*
 * Feeds calls and their answers to `Changes.tellOf` and compares what the stream tells with the
 * expected change, or with undefined where nothing may be told.
 */
import { describe, expect, it } from 'vitest';
import { type Change, Changes } from './changes';

describe('a call that changes records', () => {
  // `launch` is not among the known writes, so only the button flag makes it count.
  const button = { model: 'boat', method: 'launch', args: [[3], {}] };
  it.each<[string, object, boolean, unknown, Change | undefined]>([
    ['a create', { model: 'boat', method: 'create', args: [{}] }, false, 9, { model: 'boat', ids: [9] }],
    ['a write', { model: 'boat', method: 'write', args: [[1, 2], {}] }, false, true, { model: 'boat', ids: [1, 2] }],
    ['a deletion', { model: 'boat', method: 'unlink', args: [4] }, false, true, { model: 'boat', ids: [4] }],
    ['a button', button, true, undefined, { model: 'boat', ids: [3] }],
    ['no read', { model: 'boat', method: 'read', args: [[1]] }, false, [], undefined],
    ['no post of a form', { name: 'Ana' }, false, true, undefined],
  ])('is told: %s', (_name, sent, isButton, answer, expected) => {
    const changes = new Changes();
    let heard: Change | undefined;
    // The stream replays nothing, so subscribing has to come before the call.
    changes.all.subscribe((change) => (heard = change));
    changes.tellOf(sent, isButton, answer);
    expect(heard).toEqual(expected);
  });
});
