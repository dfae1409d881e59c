import { randomBytes } from 'node:crypto';
import type { Exchange } from '../../http/routes.ts';
import { folded, type Value, type Values } from '../../orm/values.ts';

const PROVIDERS = ['Facebook', 'Google', 'Apple'];

/** The accounts with which people can sign in, besides their own here. */
export const providers = (): Values[] =>
  PROVIDERS.map((name) => ({ name, state: JSON.stringify({ p: name.toLowerCase(), r: '/web' }) }));

/** The address in a token of the app's browser form, "browser-token:google:ana@velquin.example", if it is from this provider. */
function addressIn(token: Value, state: Value): string | undefined {
  const [, provider, address] = /^browser-token:(\w+):(.+)$/.exec(String(token)) ?? [];
  return providers().some((one) => one['state'] === state && folded(String(one['name'])) === provider)
    ? address
    : undefined;
}

/** Takes another account's token, and gives a password for the user with the same e-mail address. */
export function signInWithProvider({ env, params }: Exchange): Values {
  const address = folded(addressIn(params['id_token'] ?? params['access_token'], params['state']) ?? '').trim();
  const users = env.trust().model('res.users');
  const user = address
    ? users.search().find((one) => [one.text('email'), `${one.text('login')}@velquin.example`].includes(address))
    : undefined;
  if (!user) {
    const error = env.say({
      es: 'Ninguna cuenta de la red usa este correo.',
      en: 'No account of the network uses this email address.',
      zh: '本網路中沒有使用該郵箱的帳戶。',
    });
    return { error };
  }
  const token = user.text('oauth_access_token') || randomBytes(20).toString('hex');
  users.table.change(user.id, { oauth_access_token: token });
  return { login: user.get('login'), access_token: token };
}
