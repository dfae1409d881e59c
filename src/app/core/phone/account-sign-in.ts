import { inject, Injectable, Injector } from '@angular/core';
import { Phone } from './phone';

/** The accounts of other providers that can sign in. */
export type AccountProvider = 'facebook' | 'google' | 'apple';

/** What a provider's own sign-in yields; what it doesn't tell is empty. */
export interface ProviderAccount {
  /** The provider's proof for the server: Apple's identity token, the others' access token. */
  token: string;
  email: string;
  givenName: string;
  familyName: string;
}

/**
 * Signs in with an account of another provider. Rejects when the user cancels or the provider fails.
 *
 * A browser asks for the account's e-mail address in place of the provider's own form, and answers the token
 * "browser-token:PROVIDER:EMAIL", as "browser-token:google:ana@velquin.example"; only the stand-in server takes it.
 */
@Injectable({ providedIn: 'root' })
export class AccountSignIn {
  private readonly phone = inject(Phone);
  private readonly injector = inject(Injector);

  signIn(provider: AccountProvider): Promise<ProviderAccount> {
    return this.phone.ask(
      { kind: 'sign-in', provider },
      async () => (await import('./native-sign-in')).nativeSignIn(provider, this.phone.platform),
      async () => {
        const { typedAnswer } = await import('./typed-answer');
        const email = await typedAnswer(this.injector, 'LOGIN_REGISTER_EMAIL', 'demo@velquin.example');
        if (!email) throw new Error('The sign-in was cancelled.');
        return { token: `browser-token:${provider}:${email}`, email, givenName: '', familyName: '' };
      },
    );
  }

  /** Ends the provider's own session on the phone, whether or not the sign-in has yielded a proof for the server. */
  signOut(provider: AccountProvider): Promise<void> {
    return this.phone.tell(
      { kind: 'sign-out', provider },
      async () => (await import('./native-sign-in')).nativeSignOut(provider),
      () => undefined,
    );
  }
}
