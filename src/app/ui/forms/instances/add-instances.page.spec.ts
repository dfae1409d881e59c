/*
 * Runs the dialog for adding an account against a fake server while another account is signed in.
 * One test goes through a refused sign-in and then an accepted one, and looks at what was stored.
 * After that it compares the running session with what it was before, since proving an account
 * elsewhere must not disturb it.
 */
import { TestBed } from '@angular/core/testing';
import { MultiInstances } from '@core/database/multi-instances';
import { LoadingService } from '@core/dialogs/loading.service';
import { OdooProvider } from '@core/server/odoo.provider';
import { UsersService } from '@core/session/users.service';
import { CryptoService } from '@core/settings/crypto.service';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { expect, it, vi } from 'vitest';
import { fakeServer, result, type Sent } from '../../../../testing/fake-server';
import { until } from '../../../../testing/waiting';
import { AddInstancesPage } from './add-instances.page';

const OTHER = 'https://other.example';

/** `ana` is signed in on the app's own server; the dialog asks another one, which knows only `luis`. */
async function openDialog() {
  const requests = fakeServer(({ url, body }: Sent) => {
    if (!url.endsWith('/authenticate')) return result(true);
    // Two session ids tell the servers apart: `own` belongs to the running session and `x` to the
    // account being added. Any user but `luis` gets `false` from the other server, which the
    // dialog has to report as a failure.
    if (!url.startsWith(OTHER)) return result({ uid: 7, username: 'ana', session_id: 'own', user_context: { uid: 7 } });
    return result(body.includes('"luis"') && { uid: 1, username: 'luis', session_id: 'x', user_context: { uid: 1 } });
  });

  await TestBed.inject(UsersService).login('', 'ana', 'ana');
  const dialog = TestBed.createComponent(AddInstancesPage);
  const element = dialog.nativeElement as HTMLElement;
  // The returned value is read after change detection because the dialog may rewrite what was
  // typed, as it does with the server's first character.
  const enter = (name: string, text: string) => {
    const field = element.querySelector<HTMLInputElement>(`input[name=${name}]`)!;
    field.value = text;
    field.dispatchEvent(new Event('input'));
    dialog.detectChanges();
    return field.value;
  };
  dialog.detectChanges();
  return { requests, enter, save: () => element.querySelector<HTMLButtonElement>('.act')! };
}

it('saves an account that the other server takes, and leaves the session as it was', async () => {
  const { requests, enter, save } = await openDialog();
  const showError = vi.spyOn(TestBed.inject(LoadingService), 'showError').mockReturnValue();
  const odoo = TestBed.inject(OdooProvider);
  const states: boolean[] = [];
  TestBed.inject(UsersService)
    .getUserState()
    .subscribe((ready) => states.push(ready));
  // Taken before the dialog signs in, so that the last checks look at this very session and not at
  // one that replaced it.
  const { session } = odoo;

  enter('name', 'Sucursal');
  expect(enter('server', 'h')).toBe('https://h');
  enter('server', OTHER);
  enter('user', 'eva');
  expect(save().disabled).toBe(true);
  enter('password', 'secret');
  save().click();
  // The refusal for `eva` must leave nothing stored, so the list is read only once the error has
  // been shown.
  await until(() => showError.mock.calls.length);
  expect(await MultiInstances.all()).toEqual([]);

  enter('user', 'luis');
  // The error is shown while the save is still finishing, and until then the button stays disabled
  // and a click would be lost.
  await until(() => !save().disabled);
  save().click();
  // The page does not await the write, so the test polls the database.
  await until(async () => (await MultiInstances.all()).length);
  const [saved] = await MultiInstances.all();
  expect(saved).toMatchObject({ title: 'Sucursal', user: 'luis', server: OTHER });
  expect(TestBed.inject(CryptoService).decryptStringAES(saved!.password)).toBe('secret');

  await odoo.sendRequest('/after', {});
  expect(requests.at(-1)).toMatchObject({ url: '/after', headers: { 'X-Openerp-Session-Id': 'own' } });
  // A single `true` in `states` means that the sign-in on the other server announced no change of
  // user.
  expect([session.aborted, odoo.getContext().uid, states]).toEqual([false, 7, [true]]);
  expect(TestBed.inject(LocalConfigProvider).getUser()).toBe('ana');
});
