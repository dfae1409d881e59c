/*
 * Checks which cover properties yield a picture path. Whatever isn't a picture on the own server,
 * or can't be read, gives undefined instead of an error.
 */
import { describe, expect, it } from 'vitest';
import { coverPath } from './cover-path';

const withImage = (value: unknown) => JSON.stringify({ 'background-image': value });

// The path with `..` starts well but resolves to /web/session/logout, so the resolved address has
// to be judged. The number 7 has no `replace` and 'null' can't be destructured; both throw and end
// in the catch.
describe('coverPath', () => {
  it.each([
    [withImage('url(/web/image/7)'), '/web/image/7'],
    [withImage(`URL( '/web/image/7' )`), '/web/image/7'],
    [withImage('url("/web/image/7")'), '/web/image/7'],
    [withImage('url(/website/static/src/img/cover.jpg)'), '/website/static/src/img/cover.jpg'],
    [withImage('url(/website/static/../../web/session/logout)'), undefined],
    [withImage('none'), undefined],
    [withImage('url(/web/session/logout)'), undefined],
    [withImage('url(https://elsewhere.example/a.png)'), undefined],
    [withImage('url(//elsewhere.example/a.png)'), undefined],
    // Behind the server's address, either would name another host.
    [withImage('url(@elsewhere.example/a.png)'), undefined],
    [withImage('url(.elsewhere.example/a.png)'), undefined],
    [withImage(7), undefined],
    ['{"background-image": url(/web', undefined],
    ['null', undefined],
    [false as const, undefined],
  ])('of %s is %s', (properties, path) => expect(coverPath(properties)).toBe(path));
});
