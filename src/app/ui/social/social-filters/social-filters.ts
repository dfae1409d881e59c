import { inject, Pipe, type PipeTransform } from '@angular/core';
import { TranslateService } from '@core/i18n/translate';
import * as labels from '@data/directory/labels';
import * as requestLabels from '@data/requests/labels';
import { CodeLabelPipe } from '@ui/basics/filters/code-label.pipe';

/** State of a request to the network. */
@Pipe({ name: 'networkOrderState', pure: false })
export class NetworkOrderStatePipe extends CodeLabelPipe implements PipeTransform {
  protected readonly label = requestLabels.networkOrderState;
}

/** Whether a group is a business, an organization or a group. */
@Pipe({ name: 'dornaviGroupType', pure: false })
export class DornaviGroupTypePipe extends CodeLabelPipe implements PipeTransform {
  protected readonly label = labels.dornaviGroupType;
}

/** State of an offer; sales screens have a filter of the same name with other texts. */
@Pipe({ name: 'salesStatus', pure: false })
export class SalesStatusPipe extends CodeLabelPipe implements PipeTransform {
  protected readonly label = requestLabels.salesStatus;
}

/** Language of an organization. */
@Pipe({ name: 'lang', pure: false })
export class LangPipe extends CodeLabelPipe implements PipeTransform {
  protected readonly label = labels.lang;
}

@Pipe({ name: 'sessionsDay', pure: false })
export class SessionsDayPipe extends CodeLabelPipe implements PipeTransform {
  protected readonly label = labels.sessionsDay;
}

@Pipe({ name: 'sessionsFrequency', pure: false })
export class SessionsFrequencyPipe extends CodeLabelPipe implements PipeTransform {
  protected readonly label = labels.sessionsDay;
}

@Pipe({ name: 'partnerSex', pure: false })
export class PartnerSexPipe extends CodeLabelPipe implements PipeTransform {
  protected readonly label = labels.partnerSex;
}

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
