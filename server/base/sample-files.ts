import { readFileSync } from 'node:fs';
import { extname } from 'node:path';
import { Download } from '../http/routes.ts';

const FOLDER = new URL('../data/files/', import.meta.url);
const TYPES: Record<string, string> = {
  '.docx': 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  '.jpg': 'image/jpeg',
  '.pdf': 'application/pdf',
  '.png': 'image/png',
  '.txt': 'text/plain',
  '.wav': 'audio/wav',
  '.xlsx': 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
};

/** The content of a sample attachment: a small file of the kind that its name tells, or else a text. */
export function sampleFile(name: string): Download {
  const ending = extname(name) in TYPES ? extname(name) : '.txt';
  return new Download(readFileSync(new URL(`sample${ending}`, FOLDER)), TYPES[ending]);
}
