import { Pipe, type PipeTransform } from '@angular/core';
import { entriesStatus } from '@data/accounting/labels';
import { CodeLabelPipe } from '@ui/basics/filters/code-label.pipe';

/** The state of a journal entry in words. */
@Pipe({ name: 'entriesStatus', pure: false })
export class EntriesStatusPipe extends CodeLabelPipe implements PipeTransform {
  protected override readonly label = entriesStatus;
}
