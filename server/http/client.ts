/*
 * Posts and gets over HTTP and reads the replies as JSON. `of` signs in and keeps the session id,
 * which later requests send as a header. Posts go through `send`, and both `send` and `get` end in
 * `told`, where an error record becomes an exception.
 */
import type { Value, Values } from '../orm/values.ts';

/** Speaks to a running server as the app does; a refusal ends in an error with the server's words. */
export class Client {
  readonly url: string;
  session = '';

  constructor(url: string) {
    this.url = url;
  }

  /**
   * Without a password the login serves as one, which suits accounts where the two are equal.
   */
  static async of(url: string, login: string, password = login): Promise<Client> {
    const client = new Client(url);
    const reply = await client.rpc('/web/session/app/authenticate', { login, password });
    client.session = String((reply as Values)['session_id']);
    return client;
  }

  async rpc(path: string, params: Values = {}): Promise<Value> {
    const answer = await this.send(path, JSON.stringify({ jsonrpc: '2.0', params }), 'application/json');
    return answer['result'];
  }

  call(model: string, method: string, args: Value[], context: Values = {}): Promise<Value> {
    return this.rpc('/web/dataset/call_kw', { model, method, args, kwargs: { context } });
  }

  /** A form post; lists and objects go as their JSON text. */
  form(path: string, fields: Values = {}): Promise<Values> {
    // Strings go unquoted: `a` stays `a`, while the list [1, 2] becomes the text `[1,2]`.
    const texts = Object.entries(fields).map(([name, value]): [string, string] => [
      name,
      typeof value === 'string' ? value : JSON.stringify(value),
    ]);
    return this.send(path, new URLSearchParams(texts).toString(), 'application/x-www-form-urlencoded');
  }

  async get(path: string): Promise<Values> {
    return told(await fetch(this.url + path, { headers: { 'X-Openerp-Session-Id': this.session } }));
  }

  private async send(path: string, body: string, type: string): Promise<Values> {
    const headers = { 'Content-Type': type, 'X-Openerp-Session-Id': this.session };
    return told(await fetch(this.url + path, { method: 'POST', body, headers }));
  }
}

async function told(response: Response): Promise<Values> {
  const answer = (await response.json()) as Values & { error?: { data: { arguments: string[] } } };
  // The body decides, not the HTTP status, since calls and forms report failures in a reply of
  // status 200.
  if (answer.error) throw new Error(answer.error.data.arguments[0]);
  return answer;
}
