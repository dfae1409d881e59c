import { Pipe, type PipeTransform } from '@angular/core';

/** The label of a button that shows a count: a screen reader reads the label in place of all that the button holds. */
@Pipe({ name: 'withCount' })
export class WithCountPipe implements PipeTransform {
  transform(label: string, count: number): string {
    return count > 0 ? `${label}: ${count}` : label;
  }
}
