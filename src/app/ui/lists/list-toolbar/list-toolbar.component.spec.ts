/*
 * Renders the toolbar with various inputs and checks the count, the buttons with their names, and
 * what is emitted on a tap. The server and the sign-in state are replaced, so that a read can fail
 * first and succeed after a later sign-in. The other tests need neither and only look at the
 * rendered text.
 */
import { TestBed } from '@angular/core/testing';
import { OdooProvider } from '@core/server/odoo.provider';
import { UsersService } from '@core/session/users.service';
import { BehaviorSubject } from 'rxjs';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ListToolbarComponent } from './list-toolbar.component';

const ORDERS = [{ value: 1, name: 'A-Z', orderby: 'name ASC' }];
/**
 * The parameter `-` marks the option that groups by nothing.
 */
const GROUPS = [
  { value: 1, name: 'None', parameter: '-', fields: '-' },
  { value: 2, name: 'Customer', parameter: 'partner_id', fields: ['partner_id'] },
];

describe('ListToolbarComponent', () => {
  const searchRead = vi.fn();
  let signedIn: BehaviorSubject<boolean>;

  beforeEach(() => {
    searchRead.mockReset();
    signedIn = new BehaviorSubject(true);
    TestBed.configureTestingModule({
      providers: [
        { provide: OdooProvider, useValue: { searchRead } },
        { provide: UsersService, useValue: { getUserState: () => signedIn } },
      ],
    });
  });

  async function show(inputs: Record<string, unknown>) {
    const fixture = TestBed.createComponent(ListToolbarComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    // Texts are read only after a timer and a stable view, so that finished reads are on screen by
    // then.
    const host = fixture.nativeElement as HTMLElement;
    const texts = async (selector: string) => {
      await new Promise((done) => setTimeout(done));
      await fixture.whenStable();
      // `\s` also matches the no-break space that joins several names, which is why the tests can
      // expect a plain `A-Z, New`.
      return [...host.querySelectorAll(selector)].map((element) => element.textContent!.replace(/\s+/g, ' ').trim());
    };
    await fixture.whenStable();
    return { fixture, host, texts };
  }

  // The counter needs both numbers above 0, so a 0 or an undefined on either side leaves its text
  // empty.
  it.each([
    [15, 42, '1 - 15 / 42'],
    [15, 0, ''],
    [0, 42, ''],
    [undefined, undefined, ''],
  ])('counts %s of %s', async (datasTotal, pagerTotal, expected) => {
    const { texts } = await show({ datasTotal, pagerTotal });
    expect(await texts('.list-toolbar-count')).toEqual([expected]);
  });

  // Captions and names come in the order of the page: each button's caption, followed by its names
  // if it has some.
  it.each([
    ['nothing', {}, []],
    ['no button for an empty list', { groupbyList: [], orderbyList: ORDERS }, ['COMUN_ORDER']],
    ['the present choice', { groupbyList: GROUPS, groupbyValue: GROUPS[1] }, ['COMUN_GROUPSBY', 'Customer']],
    [
      'several orders',
      { orderbyList: ORDERS, orderMultiple: true, orderbyValue: [ORDERS[0], { ...ORDERS[0], name: 'New' }] },
      ['COMUN_ORDER', 'A-Z, New'],
    ],
  ])('shows %s', async (_, inputs, expected) => {
    const { texts } = await show(inputs);
    expect(await texts('.choice span > span, .choice b')).toEqual(expected);
  });

  it('flips the favourites with each tap, and follows the screen', async () => {
    const { fixture, host } = await show({ showfilterFavorites: true });
    const emitted: boolean[] = [];
    fixture.componentInstance.ChangeFavorites.subscribe((isOn) => emitted.push(isOn));
    const heart = host.querySelector<HTMLElement>('.choice')!;
    // Nothing is handed in between the two taps, so the second can only give false if the toolbar
    // keeps the state itself.
    heart.click();
    heart.click();
    expect(emitted).toEqual([true, false]);
    // An input that changes replaces the toolbar's own state, which the two taps had left at
    // false.
    fixture.componentRef.setInput('filterFavorites', true);
    await fixture.whenStable();
    expect(heart.getAttribute('aria-pressed')).toBe('true');
  });

  it('does without specializations that cannot be read, until a sign-in goes through', async () => {
    searchRead.mockRejectedValueOnce(new Error('offline'));
    const { texts } = await show({ specializationShow: true, orderbyList: ORDERS });
    // The read starts only after an idle moment, so the test has to wait for the call.
    await vi.waitFor(() => expect(searchRead).toHaveBeenCalled());
    expect(await texts('.choice')).toEqual(['COMUN_ORDER']);
    searchRead.mockResolvedValue({ records: [{ id: 1, name: 'Catering' }] });
    signedIn.next(true);
    // The second signal must not read again: by then the list is no longer marked as failed, so it
    // stays at two calls.
    signedIn.next(true);
    await vi.waitFor(async () => expect(await texts('.choice')).toEqual(['SOCIAL_SPECIALIZATIONS', 'COMUN_ORDER']));
    expect(searchRead).toHaveBeenCalledTimes(2);
  });
});
