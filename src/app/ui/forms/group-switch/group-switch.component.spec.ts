/*
 * Checks the words that the group switch hands to its selection sheet. The switch runs on stubbed
 * services, a click on its button makes it call `open`, and the options caught there go into a
 * real sheet, whose search field and empty list are then read.
 */
import { TestBed } from '@angular/core/testing';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslateService } from '@core/i18n/translate';
import { CurrentGroupService } from '@data/directory/current-group.service';
import { describe, expect, it, onTestFinished, vi } from 'vitest';
import type { SelectOptions } from '../select/choices';
import { SelectSheet } from '../select/select-sheet';
import { SelectSheetComponent } from '../select/select-sheet.component';
import { GroupSwitchComponent } from './group-switch.component';

describe('GroupSwitchComponent', () => {
  it('has its own words in the search of its sheet', async () => {
    vi.stubGlobal(
      'ResizeObserver',
      class {
        observe = vi.fn();
        disconnect = vi.fn();
      },
    );
    // The stub sits on the global object, so it is taken back even when an expectation fails.
    onTestFinished(() => void vi.unstubAllGlobals());
    const open = vi.fn<(options: SelectOptions<unknown>) => Promise<undefined>>();
    // Outside a step the switch draws its button only for a current group, so one is needed here.
    // The empty offer is what makes the sheet show its text for no results.
    const groups = { current_generic_group: () => [7, 'Espiga'], allowed_generic_group: () => [] };
    TestBed.configureTestingModule({
      providers: [
        { provide: SelectSheet, useValue: { open } },
        { provide: CurrentGroupService, useValue: groups },
        { provide: LoadingService, useValue: {} },
        { provide: TranslateService, useValue: { instant: (key: string) => key } },
      ],
    });
    const control = TestBed.createComponent(GroupSwitchComponent);
    await control.whenStable();
    // `choose` reaches `open` before its first await, so the call is recorded as soon as the click
    // returns.
    (control.nativeElement as HTMLElement).querySelector('button')!.click();

    const sheet = TestBed.createComponent(SelectSheetComponent);
    sheet.componentRef.setInput('options', open.mock.lastCall![0]);
    await sheet.whenStable();
    const shown = sheet.nativeElement as HTMLElement;
    expect(shown.querySelector('input')!.placeholder).toBe('GENERIC_GROUP_CURRENT');
    expect(shown.querySelector('.nothing')!.textContent).toBe('GENERIC_GROUP_NORESULTSFOUND');
  });
});
