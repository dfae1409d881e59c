/*
 * Checks how publishing a post fails when the server answers that the session has expired: the
 * failure must reach the caller as one that hasOutlived recognises.
 */
import { TestBed } from '@angular/core/testing';
import { hasOutlived } from '@core/server/failures';
import { expect, it } from 'vitest';
import { expired, fakeServer } from '../../../../testing/fake-server';
import { PostPublisher } from './post-publisher.service';

it('a photo that fails once nobody is signed in any more says nothing over the sign-in', async () => {
  const requests = fakeServer(() => expired);
  const publishing = TestBed.inject(PostPublisher).publish({ text: 'Bread', images: ['data:image/png;base64,AA=='] });
  expect(hasOutlived(await publishing.catch((failure: unknown) => failure))).toBe(true);
  // The upload of the photo is the single request; the post itself must not follow it.
  expect(requests).toHaveLength(1);
});
