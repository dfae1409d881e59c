import { randomBytes } from 'node:crypto';
import type { IncomingHttpHeaders } from 'node:http';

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

  /** Ends the session of a request. */
  destroy(headers: IncomingHttpHeaders): void {
    this.users.delete(sessionOf(headers));
  }

  /** The user of a request, 0 for none. */
  userOf(headers: IncomingHttpHeaders): number {
    return this.users.get(sessionOf(headers)) ?? 0;
  }
}

/** The page can neither read the cookie nor expire it. */
export const sessionCookie = (id: string): string => `${COOKIE}=${id}; Path=/; HttpOnly; SameSite=Lax`;

/** Where the header is missing or empty, the cookie tells the session. */
const sessionOf = (headers: IncomingHttpHeaders): string =>
  String(headers['x-openerp-session-id'] || cookieOf(headers.cookie));

const cookieOf = (cookies = ''): string | undefined =>
  cookies
    .split(/;\s*/)
    .find((cookie) => cookie.startsWith(`${COOKIE}=`))
    ?.slice(COOKIE.length + 1);
