import { inject } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { NavigatorService } from '@core/navigation/navigator.service';
import { OneAtATime } from '@core/tools/one-at-a-time';
import { ConfirmService } from '../confirm/confirm.service';
import { injectActionRunner } from './action-runner';

/**
 * How a form ends that only sends something: it posts once, says so in the words of the key `done`, and goes back
 * however that alert is closed. A failure is told and leaves the form as it is. Resolves true when it was sent.
 */
export function injectPostOnce(): (post: () => Promise<unknown>, done: TextKey) => Promise<boolean | undefined> {
  const runner = injectActionRunner();
  const confirm = inject(ConfirmService);
  const navigator = inject(NavigatorService);
  const posting = new OneAtATime();
  return (post, done) =>
    posting.run(async () => {
      const isStillHere = navigator.here();
      if (!(await runner.run({ run: post }))) return false;
      await confirm.tell(done).catch(console.error);
      if (isStillHere()) navigator.onClick_BeforePage();
      return true;
    });
}
