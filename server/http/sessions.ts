import { randomBytes } from 'node:crypto';
import type { IncomingHttpHeaders } from 'node:http';

// The app drops every cookie named "session_id..." in favour of the id it holds, and expires all on sign-out.
const COOKIE = 'velquin_session';

/** Who is signed in under which session id. */
export class Sessions {
  private readonly users = new Map<string, number>();

  open(uid: number): string {
    const id = randomBytes(20).toString('hex');
    this.users.set(id, uid);
    return id;
  }

  /** Ends all sessions of a user, as after a change of the password. */
  close(uid: number): void {
    for (const [id, user] of this.users) if (user === uid) this.users.delete(id);
  }

  /** Ends the session that a request names, by its header or else by its cookie. */
  destroy(headers: IncomingHttpHeaders): void {
    this.users.delete(String(headers['x-openerp-session-id'] || cookieOf(headers.cookie)));
  }

  /** The user of a request, 0 for none. An empty header means signed out, whatever the cookie says. */
  userOf(headers: IncomingHttpHeaders, mayUseCookie: boolean): number {
    const header = headers['x-openerp-session-id'];
    const id = header === undefined && mayUseCookie ? cookieOf(headers.cookie) : header;
    return this.users.get(String(id)) ?? 0;
  }
}

/** The page must be able to read and expire the cookie, so it isn't HttpOnly. */
export const sessionCookie = (id: string): string => `${COOKIE}=${id}; Path=/; SameSite=Lax`;

const cookieOf = (cookies = ''): string | undefined =>
  cookies
    .split(/;\s*/)
    .find((cookie) => cookie.startsWith(`${COOKIE}=`))
    ?.slice(COOKIE.length + 1);
