import type { OdooProvider } from '../server/odoo.provider';

/** A way to sign in with another account; `state` goes back to the server as it came. */
export interface SignInProvider {
  name: string;
  state: unknown;
}

/** What the server makes of another account's token. */
export interface ProviderSignInReply {
  login?: string;
  access_token?: string;
  error?: string;
}

/** The server's side of signing in with another account. */
export const getDataSocialNetworks = {
  oauthProviders: (odoo: OdooProvider) => odoo.sendRequest<SignInProvider[]>('/web/app/oauth/providers', {}),
  oauthLogin: (odoo: OdooProvider, params: object) =>
    odoo.sendRequest<ProviderSignInReply>('/web/app/oauth/signin', params),
};
