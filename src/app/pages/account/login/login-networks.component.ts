/*
 * Offers sign-in through other providers in two steps: the phone asks the provider for an account,
 * then the server exchanges its proof for a login and token, which go to the parent through
 * `signIn`. Which buttons appear depends on the list that the server gives, fetched whenever
 * `showing` changes. `asking` locks the buttons during a sign-in, and `waiting` holds their place
 * until the first list is dealt with. The steps catch their own failures, so `login` gets to its
 * end either way.
 */
import { Component, computed, effect, inject, input, output, signal } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { type AccountProvider, AccountSignIn, type ProviderAccount } from '@core/phone/account-sign-in';
import { Phone } from '@core/phone/phone';
import { OdooProvider } from '@core/server/odoo.provider';
import { getDataSocialNetworks, type SignInProvider } from '@core/session/data-social-networks';
import { networkLogos } from './network-logos';

/** What the server lets a provider's account sign in with. */
export interface NetworkAccount {
  /**
   * Sent on only together with the token; a reply with just one of them counts as failed.
   */
  login: string;
  token: string;
}

/**
 * `provider` is also the button's CSS class, the key of its logo and the word searched for in the
 * server's names.
 */
interface NetworkButton {
  provider: AccountProvider;
  label: TextKey;
}

/**
 * The order here is the order on the screen.
 */
const BUTTONS: readonly NetworkButton[] = [
  { provider: 'facebook', label: 'LOGIN_BTN_FACEBOOK' },
  { provider: 'google', label: 'LOGIN_BTN_GOOGLEPLUS' },
  { provider: 'apple', label: 'LOGIN_BTN_APPLE' },
];

/** The buttons that sign in with an account of another provider, as far as the server offers them. */
@Component({
  selector: 'app-login-networks',
  imports: [TranslatePipe],
  template: `
    @if (offered('facebook') || offered('google')) {
      <p class="with caps">{{ 'LOGIN_TEXT_NETWORKLOGIN' | translate }}</p>
    }
    @if (buttons().length) {
      <div class="networks">
        @for (button of buttons(); track button) {
          <button
            type="button"
            [class]="button.provider"
            [disabled]="disabled() || asking()"
            (click)="login(button.provider)"
          >
            <svg viewBox="0 0 512 512" aria-hidden="true"><path [attr.d]="logos[button.provider]" /></svg>
            {{ button.label | translate }}
          </button>
        }
      </div>
    }
  `,
  styles: `
    .with {
      margin: var(--vq-space-4) 0 var(--vq-space-3);
      font: var(--vq-label);
      text-align: center;
    }
    .networks {
      display: flex;
      flex-wrap: wrap;
      gap: var(--vq-space-2);
    }
    button {
      display: flex;
      flex: 1;
      align-items: center;
      justify-content: center;
      gap: var(--vq-space-2);
      min-width: max-content;
      min-height: 48px;
      padding: 0 var(--vq-space-3);
      border-radius: var(--vq-radius-m);
      font: var(--vq-head);
      text-align: center;
    }
    button:focus-visible {
      outline-color: var(--text);
    }
    .facebook {
      background: var(--ion-color-facebook);
    }
    /* white on the colour itself is only 4.3:1 */
    .google {
      background: var(--ion-color-googleplus-shade);
    }
    .apple {
      flex-basis: 100%;
      background: var(--ion-color-light);
      color: var(--ion-color-light-contrast);
    }
    svg {
      width: 20px;
      height: 20px;
      fill: currentColor;
    }
  `,
  // Also as a plain class: the binding comes a frame after the element.
  host: { class: 'networks-place', '[class.networks-place]': 'waiting()' },
})
export class LoginNetworksComponent {
  private readonly odoo = inject(OdooProvider);
  private readonly accounts = inject(AccountSignIn);
  private readonly phone = inject(Phone);
  private readonly loading = inject(LoadingService);
  private readonly translate = inject(TranslateService);

  /** Each new value asks the server again for its providers. */
  readonly showing = input.required<number>();
  /**
   * Set by the parent; the buttons are locked by this or by `asking`.
   */
  readonly disabled = input(false);
  readonly signIn = output<NetworkAccount>();

  /** What the server has offered so far; a later list adds and replaces, but takes nothing away. */
  private readonly providers = signal<Partial<Record<AccountProvider, SignInProvider>>>({});
  /**
   * One flag for all the buttons, so a second provider can't be started while the first is busy.
   */
  protected readonly asking = signal(false);
  protected readonly logos = networkLogos;
  /** The place is kept until the server has answered, or the form would move under the user's finger. */
  protected readonly waiting = signal(true);
  /**
   * Apple's button needs the server's offer and iOS as well. If the server offers Google and
   * Apple, an Android phone shows Google alone.
   */
  protected readonly buttons = computed(() =>
    BUTTONS.filter(({ provider }) => this.offered(provider) && (provider !== 'apple' || this.phone.platform === 'ios')),
  );

  constructor() {
    // A required input can't be read yet in the constructor itself; the effect runs once it is
    // set.
    effect(() => {
      // The value isn't used. Reading it is what makes the effect run again when it changes.
      this.showing();
      void this.getLoginNetworks();
    });
  }

  protected offered(provider: AccountProvider): boolean {
    return !!this.providers()[provider];
  }

  protected async login(provider: AccountProvider): Promise<void> {
    this.asking.set(true);
    const account = await this.askProvider(provider);
    // Skipped when the provider gave no account; `askProvider` has then dealt with the failure.
    if (account) await this.askServer(provider, account);
    // Done after success and failure alike. It isn't awaited, so the buttons are free again
    // without waiting for it.
    void this.accounts.signOut(provider);
    this.asking.set(false);
  }

  private async getLoginNetworks(): Promise<void> {
    try {
      const list = await getDataSocialNetworks.oauthProviders(this.odoo);
      // Any other answer leaves the known providers as they are; the `finally` below still runs.
      if (!Array.isArray(list)) return;
      for (const { provider } of BUTTONS) {
        // Matches by part of the name, in any case, and the last match wins: of `Google` and
        // `Google app`, the second is taken. Entries without a name are passed over.
        const offer = list.filter(({ name }) => name?.toLowerCase().includes(provider)).at(-1);
        // A new object each time, as a signal tells of a change only when it gets another value.
        // Without an offer the earlier one stays.
        if (offer) this.providers.update((known) => ({ ...known, [provider]: offer }));
      }
    } catch (error) {
      console.error(error);
    } finally {
      // Reached after a list, an unusable answer and a failure, so the place isn't held for good.
      this.waiting.set(false);
    }
  }

  /** The provider's own sign-in. Only Google's outside iOS tells of its failure; the others show their own. */
  private async askProvider(provider: AccountProvider): Promise<ProviderAccount | undefined> {
    const isGoogleElsewhere = provider === 'google' && this.phone.platform !== 'ios';
    try {
      const account = await this.accounts.signIn(provider);
      // An account without a token can't prove anything to the server, so it counts as a failure,
      // shown on each platform.
      if (account.token) return account;
      this.showError('LOGIN_MSG_ERROR');
    } catch (error) {
      console.error(error);
      if (isGoogleElsewhere) this.showError('LOGIN_NETWORK_LOADING_ERR');
    }
    // Both kinds of failure end here, which tells `login` to leave out the server.
    return undefined;
  }

  private async askServer(provider: AccountProvider, account: ProviderAccount): Promise<void> {
    // The entry exists: only offered providers have a button, and offers are never removed.
    // `state` goes back to the server as it came with the offer.
    const { state } = this.providers()[provider]!;
    try {
      const proof = { state, ...proofOf(provider, account) };
      // An empty reply becomes an empty object, and so ends in the general error below.
      const reply = (await getDataSocialNetworks.oauthLogin(this.odoo, proof)) || {};
      // Three outcomes: login and token together are emitted, a text in `error` is shown as the
      // server wrote it, and anything else gives the general message.
      if (reply.login && reply.access_token) this.signIn.emit({ login: reply.login, token: reply.access_token });
      else if (typeof reply.error === 'string') this.loading.showError(reply.error);
      else this.showError('LOGIN_MSG_ERROR');
    } catch (error) {
      console.error(error);
    }
  }

  private showError(key: TextKey): void {
    this.loading.showError(this.translate.instant(key));
  }
}

/** Apple proves who signs in; the others hand out a key to the account. */
function proofOf(provider: AccountProvider, { token, email, givenName, familyName }: ProviderAccount): object {
  // The key's name differs as well: `access_token` here, `id_token` for Apple.
  if (provider !== 'apple') return { access_token: token };
  // The name travels as JSON text inside the proof, such as
  // `{"name":{"firstName":"Ana","lastName":"Ruiz"}}`. Apple gives the name only at the first
  // authorization; parts that are undefined drop out of the text.
  const user = JSON.stringify({ name: { firstName: givenName, lastName: familyName } });
  return { id_token: token, email, user };
}
