/*
 * Serves a folder of built files from memory, reading each at its first request. `serve` asks
 * `file`, which remembers what `load` finds, and falls back to the page for requests that accept
 * HTML. Its false tells the caller that nothing was sent.
 */
import { readFile } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import { extname, join, resolve, sep } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import { accepts } from './wire.ts';

/**
 * Also the list of what may be served: a file with another ending counts as missing.
 */
const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
};
const COMPRESSIBLE = /^(text|application|image\/svg)/;
/** The build puts a hash of the content into such names, so they never change. It copies the assets as they are. */
const HASHED = /^(?!\/assets\/).*-[\w-]{8}\.\w+$/;

const compress = promisify(gzip);

interface File {
  type: string;
  plain: Buffer;
  packed?: Buffer;
}

/** The built app: its files, and its page for the addresses of screens. */
export class Site {
  private readonly folder: string;
  private readonly files = new Map<string, File>();

  constructor(folder: string) {
    // Made absolute, so that the prefix check in `load` compares like with like.
    this.folder = resolve(folder);
  }

  /** Answers a GET if the app has something for it. */
  async serve(path: string, response: ServerResponse): Promise<boolean> {
    const isScreen = accepts(response.req, 'accept', 'text/html');
    // A missing script thus ends in a 404 and not in the page's HTML.
    const file = (await this.file(path)) ?? (isScreen ? await this.file('/index.html') : undefined);
    if (!file) return false;
    const usesPacked = file.packed !== undefined && accepts(response.req, 'accept-encoding', 'gzip');
    const body = usesPacked && file.packed ? file.packed : file.plain;
    response.writeHead(200, {
      'Content-Type': file.type,
      'Content-Length': body.length,
      'Cache-Control': HASHED.test(path) ? 'public, max-age=31536000, immutable' : 'no-cache',
      ...(usesPacked ? { 'Content-Encoding': 'gzip' } : {}),
    });
    response.end(response.req.method === 'HEAD' ? undefined : body);
    return true;
  }

  /**
   * Misses aren't remembered, but a file once read stays as it was, even if it changes on disk.
   */
  private async file(path: string): Promise<File | undefined> {
    const known = this.files.get(path);
    if (known) return known;
    const file = await this.load(path);
    if (file) this.files.set(path, file);
    return file;
  }

  private async load(path: string): Promise<File | undefined> {
    const place = join(this.folder, path);
    const type = TYPES[extname(place)];
    // `join` has resolved any `..` by now. The separator keeps a sibling such as `/srv/www-old`
    // from passing for `/srv/www`.
    if (!type || !place.startsWith(this.folder + sep)) return undefined;
    try {
      const plain = await readFile(place);
      return { type, plain, packed: COMPRESSIBLE.test(type) ? await compress(plain, { level: 9 }) : undefined };
    } catch {
      return undefined;
    }
  }
}
