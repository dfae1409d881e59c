import { type IncomingMessage, request, type ServerResponse } from 'node:http';
import { connect } from 'node:net';
import type { Duplex } from 'node:stream';

/** The app as the development server builds it at each change: everything is passed on to that server. */
export class LiveSite {
  private readonly port: number;

  constructor(port: number) {
    this.port = port;
  }

  serve(_path: string, response: ServerResponse): Promise<boolean> {
    const { url, headers } = response.req;
    return new Promise((resolve) => {
      const passed = request({ host: 'localhost', port: this.port, path: url, headers }, (answer) => {
        response.writeHead(answer.statusCode ?? 502, answer.headers);
        answer.pipe(response);
        resolve(true);
      });
      passed.once('error', () => resolve(false)).end();
    });
  }

  /** The page's wish to hear of changes. */
  upgrade({ url, headers }: IncomingMessage, socket: Duplex): void {
    const lines = Object.entries(headers).map(([name, value]) => `${name}: ${String(value)}`);
    const passed = connect(this.port, 'localhost', () => {
      passed.write([`GET ${url} HTTP/1.1`, ...lines, '', ''].join('\r\n'));
      passed.pipe(socket).pipe(passed);
    });
    for (const end of [passed, socket]) end.on('error', () => [passed, socket].forEach((both) => both.destroy()));
  }
}
