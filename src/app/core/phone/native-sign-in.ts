import { SocialLogin, type InitializeOptions } from '@capgo/capacitor-social-login';
import type { AccountProvider, ProviderAccount } from './account-sign-in';
import type { PlatformName } from './phone';

/** The app's registrations with the providers are settings of the build. */
const REGISTRATIONS: Pick<InitializeOptions, AccountProvider> = {
  facebook: { appId: VELQUIN_FACEBOOK_APP, clientToken: VELQUIN_FACEBOOK_TOKEN },
  google: { webClientId: VELQUIN_GOOGLE_CLIENT, iOSClientId: VELQUIN_GOOGLE_IOS_CLIENT },
  apple: {},
};

/** Shows the provider's own sign-in. */
export async function nativeSignIn(provider: AccountProvider, platform: PlatformName): Promise<ProviderAccount> {
  await SocialLogin.initialize({ [provider]: REGISTRATIONS[provider] });
  if (provider === 'facebook') {
    // To an app that may not track its user, iOS has Facebook give no access token.
    if (platform === 'ios') await SocialLogin.providerSpecificCall({ call: 'facebook#requestTracking', options: {} });
    const options = { permissions: ['public_profile', 'email'] };
    const { result } = await SocialLogin.login({ provider, options });
    return account(result.accessToken?.token, { email: result.profile?.email });
  }
  if (provider === 'google') {
    // Android's sign-in yields the profile and the e-mail address by itself, and refuses to be asked for them.
    const options = platform === 'ios' ? { scopes: ['profile', 'email'] } : {};
    const { result } = await SocialLogin.login({ provider, options });
    if (result.responseType === 'offline') throw new Error('Google answered a code for servers in place of a token.');
    return account(result.accessToken?.token, result.profile);
  }
  const { result } = await SocialLogin.login({ provider, options: { scopes: ['email', 'name'] } });
  return account(result.idToken, result.profile);
}

/** Ends the provider's session on this phone, whose keys would otherwise outlive ours. */
export async function nativeSignOut(provider: AccountProvider): Promise<void> {
  await SocialLogin.logout({ provider });
}

type Profile = Partial<Record<'email' | 'givenName' | 'familyName', string | null>>;

function account(token: string | null | undefined, profile?: Profile): ProviderAccount {
  return {
    token: token ?? '',
    email: profile?.email ?? '',
    givenName: profile?.givenName ?? '',
    familyName: profile?.familyName ?? '',
  };
}
