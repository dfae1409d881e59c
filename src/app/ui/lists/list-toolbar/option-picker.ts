import { inject, Injectable } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslateService } from '@core/i18n/translate';
import { SelectSheet } from '@ui/forms/select/select-sheet';
import { isSameOption, type ListOption } from './options';

/** Lets the user choose among a toolbar's options. */
@Injectable({ providedIn: 'root' })
export class OptionPicker {
  private readonly sheet = inject(SelectSheet);
  private readonly texts = inject(TranslateService);

  /** Resolves with the newly chosen option, or with undefined when all stays as it was. */
  async pick<T extends ListOption>(caption: TextKey, options: readonly T[], current?: T): Promise<T | undefined> {
    const chosen = await this.sheet.open({
      ...this.dialog(caption, options),
      chosen: this.places(options, current ? [current] : [])[0],
    });
    const option = chosen ? options[chosen[0]] : undefined;
    return isNews(option, current) ? option : undefined;
  }

  /** The chosen ones in the order of the options, whatever the order of ticking. */
  async pickSeveral<T extends ListOption>(
    caption: TextKey,
    options: readonly T[],
    current?: readonly T[],
  ): Promise<T[] | undefined> {
    const chosen = await this.sheet.open({
      ...this.dialog(caption, options),
      multiple: true,
      chosen: this.places(options, current ?? []),
    });
    const picked = chosen?.map(([place]) => options[place]!);
    return isNews(picked, current) ? picked : undefined;
  }

  private dialog(caption: TextKey, options: readonly ListOption[]) {
    return {
      title: this.texts.instant(caption),
      items: options.map(({ name }, place): [number, string] => [place, name && this.texts.nameOf(name)]),
      cancelLabel: this.texts.instant('COMUN_BTN_CANCEL'),
      searchable: false,
    };
  }

  private places<T extends ListOption>(options: readonly T[], current: readonly T[]): [number, string][] {
    const isCurrent = (option: T) => current.some((other) => isSameOption(option, other));
    return options.flatMap((option, place): [number, string][] => (isCurrent(option) ? [[place, option.name]] : []));
  }
}

/** An option that was built anew may hold new bounds ("today"): choosing it again is a change too. */
function isNews(chosen: unknown, current: unknown): boolean {
  return chosen !== undefined && JSON.stringify(chosen) !== JSON.stringify(current);
}
