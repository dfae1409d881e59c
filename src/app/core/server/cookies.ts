/** Holder of the server session's id. */
export class Cookies {
  private session_id = '';

  /** The newest of the page's own session cookies stands in for the held id; signed out is signed out whatever cookies say. */
  get_sessionId(): string {
    if (!this.session_id) return '';
    const cookie = cookiesOfPage()
      .filter(({ name }) => name.startsWith('session_id'))
      .at(-1);
    return cookie ? cookie.value : this.session_id;
  }

  set_sessionId(id: string): void {
    this.session_id = id;
  }

  delete_sessionId(): void {
    this.session_id = '';
    this.deleteAllCookies();
  }

  /** The page's own; the held id stays. */
  deleteAllCookies(): void {
    for (const { name } of cookiesOfPage()) {
      const expired = `${name}=;expires=Thu, 01 Jan 1970 00:00:00 GMT`;
      document.cookie = expired;
      // A cookie of the whole site is another one than the cookie of the page's own folder.
      document.cookie = `${expired};path=/`;
    }
  }
}

function cookiesOfPage(): { name: string; value: string }[] {
  return document.cookie
    .split(';')
    .map((piece) => piece.trim())
    .filter(Boolean)
    .map((piece) => {
      const end = piece.indexOf('=');
      return end < 0 ? { name: piece, value: '' } : { name: piece.slice(0, end), value: piece.slice(end + 1) };
    });
}
