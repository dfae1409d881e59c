/*
 * Handles passwords, sessions and mailed links for the account routes. Signing up and asking for a
 * new password both end in sendLink, which stores a token on the user and mails it; the token
 * comes back through tokenUser, either to show whose link it is or to set the password. Signing in
 * opens a session, and a password set by link closes the user's sessions. Expected failures come
 * back as values, a translated sentence or false, rather than as exceptions.
 */
import { randomBytes } from 'node:crypto';
import { get, json, Download, type Exchange } from '../http/routes.ts';
import { sessionCookie } from '../http/sessions.ts';
import { dateTimeText, now } from '../orm/dates.ts';
import type { Env } from '../orm/env.ts';
import type { Rec } from '../orm/record.ts';
import { folded, type Value } from '../orm/values.ts';

const TOKEN_HOURS = 24;

/**
 * Anything but a string counts as blank, so callers need only test for an empty result.
 */
const text = (value: Value): string => (typeof value === 'string' ? value.trim() : '');

/** A login or address counts whatever its letter case and the blanks around it. */
function findUser(env: Env, wanted: Value, field: 'login' | 'email' = 'login'): Rec | undefined {
  const name = folded(text(wanted));
  const users = env.trust().model('res.users').search();
  // A blank name finds nobody; without this test it would match a user whose field is empty.
  return name ? users.find((user) => folded(user.text(field)) === name) : undefined;
}

/**
 * A login match wins over an email match, so an address that is one user's login and another's
 * email leads to the first.
 */
const findAccount = (env: Env, address: Value): Rec | undefined =>
  findUser(env, address) ?? findUser(env, address, 'email');

function authenticate({ app, env, params, setHeader }: Exchange): unknown {
  const user = findUser(env, params['login']);
  // Who signed in with another provider's account got a token that serves as a password.
  const proofs = [user?.get('password'), user?.get('oauth_access_token')].filter(Boolean);
  // The filter above matters here: signUp stores false for an account without a password, and
  // unfiltered, a request sending false would match it.
  if (!user || !proofs.includes(params['password'])) return false;
  const session = app.sessions.open(user.id);
  user.model.table.change(user.id, { login_date: now() });
  // The same session id goes out as a cookie and in the answer, for clients that send it back in a
  // header instead.
  setHeader('Set-Cookie', sessionCookie(session));
  return {
    uid: user.id,
    username: user.get('login'),
    company_id: user.get('company_id'),
    partner_id: user.get('partner_id'),
    session_id: session,
    user_context: { lang: user.get('lang'), tz: user.get('tz'), uid: user.id },
  };
}

/** Answers whoever asks, with a session or without, and with no result. Only a session of the cookie takes that along. */
function signOut({ app, headers, setHeader }: Exchange): void {
  app.sessions.destroy(headers);
  if (!headers['x-openerp-session-id']) setHeader('Set-Cookie', `${sessionCookie('')}; Max-Age=0`);
}

/** Sends a link with which the owner of the address sets a password. */
function sendLink(user: Rec, subject: string, words: string): void {
  // Sixteen random bytes make 32 hex digits. A user has one token field, so a new link replaces
  // the one mailed before.
  const token = randomBytes(16).toString('hex');
  // Written as text because tokenUser compares it with now() as strings; both must keep the same
  // sortable format.
  const expiration = dateTimeText(new Date(Date.now() + TOKEN_HOURS * 3_600_000));
  user.model.table.change(user.id, { signup_token: token, signup_expiration: expiration });
  const link = `/web/reset_password?token=${token}`;
  user.env.app.mails.send({ to: user.text('email') || user.text('login'), subject, text: words, link });
}

/**
 * Gives true on success and otherwise a sentence for the person to read, so callers must compare
 * with true: a refusal is truthy too.
 */
function signUp({ env, params }: Exchange): Value {
  const [login, name] = [text(params['login']), text(params['name'])];
  if (!login || !name) {
    return env.say({
      es: 'Indique su correo y su nombre.',
      en: 'Enter your email and your name.',
      zh: '請輸入您的郵箱和姓名。',
    });
  }
  // Looks at emails as well as logins, since resetPassword finds accounts by either.
  if (findAccount(env, login)) {
    return env.say({
      es: 'Ya hay otro usuario registrado con este correo.',
      en: 'Another user is already registered using this email address.',
      zh: '該郵箱已被其他使用者註冊。',
    });
  }
  const password = params['password'];
  // The password is optional here; the confirmation counts only when one was given, as the mailed
  // link lets the person choose it later.
  if (password && password !== params['confirm_password']) return mismatch(env);
  const user = env.trust().model('res.users').create({ name, email: login });
  // Both fields are declared fixed in people.ts, so they are written to the table and not passed
  // to create.
  user.model.table.change(user.id, { login, password: password ?? false });
  sendLink(
    user,
    env.say({ es: 'Active su cuenta', en: 'Activate your account', zh: '啟用您的帳戶' }),
    env.say({
      es: 'Bienvenido a Velquin. Elija su contraseña con este enlace.',
      en: 'Welcome to Velquin. Choose your password with this link.',
      zh: '歡迎使用 Velquin。請通過此連結設置密碼。',
    }),
  );
  return true;
}

const mismatch = (env: Env): string =>
  env.say({ es: 'Las contraseñas no coinciden.', en: 'Passwords do not match.', zh: '兩次輸入的密碼不一致。' });

/** The user of a mailed link, while the link is good. */
function tokenUser(env: Env, token: Value): Rec | undefined {
  // A blank token must not reach the lookup: it stands for no link at all.
  const [row] = text(token) ? env.model('res.users').table.where('signup_token', text(token)) : [];
  const isGood = row && String(row['signup_expiration']) > now();
  return isGood ? env.record('res.users', row.id) : undefined;
}

const badToken = (env: Env): string =>
  env.say({
    es: 'El enlace ya se usó o ha caducado.',
    en: 'The link has already been used or has expired.',
    zh: '該連結已被使用或已過期。',
  });

/** With a login, mails a link; with the link's token, sets the new password. */
function resetPassword({ app, env, params }: Exchange): Value {
  const { login, token, password, confirm_password: confirmation } = params;
  // Only an absent token asks for a mail. An empty or null one is taken as a link that failed and
  // gets the badToken answer.
  if (token === undefined) {
    const user = findAccount(env, login);
    if (!user) {
      return env.say({
        es: 'No hay ninguna cuenta con este correo.',
        en: 'There is no account with this email address.',
        zh: '沒有使用該郵箱的帳戶。',
      });
    }
    sendLink(
      user,
      env.say({ es: 'Cambie su contraseña', en: 'Change your password', zh: '修改您的密碼' }),
      env.say({
        es: 'Elija una contraseña nueva con este enlace.',
        en: 'Choose a new password with this link.',
        zh: '請通過此連結設置新密碼。',
      }),
    );
    return true;
  }
  const user = tokenUser(env, token);
  if (!user) return badToken(env);
  if (!password || password !== confirmation) return mismatch(env);
  // Clearing the token along with the password makes the link work once; a second try finds no
  // row.
  user.model.table.change(user.id, { password, signup_token: false });
  // Sessions opened under the old password end with it, so the person has to sign in again.
  app.sessions.close(user.id);
  return true;
}

/** Signing in and out, signing up, and passwords by mail: for people without a session. */
export const accountRoutes = [
  json('/web/session/app/authenticate', authenticate, { open: true }),
  json('/web/session/destroy', signOut, { open: true }),
  json('/web/app/signup', signUp, { open: true }),
  json('/web/app/reset_password', resetPassword, { open: true }),
  json(
    '/web/app/token_user',
    ({ env, params }) => {
      // Looking up the token does not use it up, so a page can greet the person before the
      // password is sent.
      const user = tokenUser(env, params['token']);
      return user ? { login: user.get('login'), name: user.name } : { error: badToken(env) };
    },
    { open: true },
  ),
  get(
    '/mails',
    ({ app, headers }) =>
      headers.accept?.includes('text/html') ? new Download(app.mails.page(), 'text/html') : app.mails.sent,
    { open: true },
  ),
];
