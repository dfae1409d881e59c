import { inject, Pipe, type PipeTransform } from '@angular/core';
import { TranslateService } from '@core/i18n/translate';
import * as labels from '@data/directory/labels';

/** A number of hours as hours and minutes. */
@Pipe({ name: 'duration' })
export class DurationPipe implements PipeTransform {
  transform(hours: number | false | null | undefined): string {
    return labels.duration(hours);
  }
}

/** A date of birth. Not pure: its words follow the language. */
@Pipe({ name: 'profileDob', pure: false })
export class ProfileDobPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(day: string | false | null | undefined): string {
    return labels.dayOfBirth(day, this.translate.currentLang());
  }
}
