/*
 * Gives the translated words for a task's open flag, reading every falsy value as completed and
 * working anew at each change detection.
 */
import { Pipe, type PipeTransform } from '@angular/core';
import { injectTranslate } from '@core/i18n/inject-translate';

/** Whether a task is completed, in words. */
@Pipe({ name: 'todoStatus', pure: false })
export class TodoStatusPipe implements PipeTransform {
  private readonly translate = injectTranslate();

  transform(open: unknown): string {
    return this.translate(open ? 'TODO_TASK_NO_COMPLETED' : 'TODO_TASK_COMPLETED');
  }
}
