import { existsSync, readFileSync } from 'node:fs';
import type { Rec } from '../orm/record.ts';

const FOLDER = new URL('../data/pictures/', import.meta.url);
/** Models whose sample pictures lie in a folder of their own, named by id. */
const FOLDERS: Record<string, string> = {
  'res.users': 'users',
  'generic.group': 'groups',
  'product.template': 'services',
  'event.event': 'events',
  'project.task.priority': 'priorities',
  'helpdesk.priority': 'priorities',
  'project.task.type2': 'task-types',
};
const COLOURS = ['#b4532a', '#2f6f62', '#8a3b5c', '#3d5a98', '#7a6a1f', '#5b4a8a', '#2a7a94', '#9a4a3a'];

/** The sample pictures, and drawn ones for whatever has none. */
export class Pictures {
  /** Which file belongs to a record, by model (or "model/field") and id. */
  private readonly uses = JSON.parse(readFileSync(new URL('uses.json', FOLDER), 'utf8')) as Record<
    string,
    Record<string, string>
  >;
  private readonly contents = new Map<string, string | undefined>();

  /** The Base64 text of what a field shows: a stored picture, in all its sizes, or else a sample. */
  sampleOf(record: Rec, field: string): string | undefined {
    const { name: model, declaration } = record.model;
    const stored = record.model.table.get(record.id)?.[field.replace(/^image_(medium|small)$/, 'image')];
    if (stored) return String(stored);
    const other = this.uses[`${model}/${field}`];
    if (other) return this.load(other[record.id]);
    const file = this.uses[model]?.[record.id] ?? (FOLDERS[model] && `${FOLDERS[model]}/${record.id}.png`);
    const face = declaration.face?.(record);
    return this.load(file) ?? (face && this.sampleOf(face, field));
  }

  load(name: string | undefined): string | undefined {
    if (!name) return undefined;
    if (!this.contents.has(name)) {
      const place = new URL(name, FOLDER);
      this.contents.set(name, existsSync(place) ? readFileSync(place).toString('base64') : undefined);
    }
    return this.contents.get(name);
  }
}

/** The initials of a name on a colour that stays the same for the id. */
export function drawPicture(id: number, name: string): string {
  const initials = name
    .split(/\s+/)
    .map((word) => /[\p{L}\p{N}]/u.exec(word)?.[0] ?? '')
    .join('')
    .slice(0, 2)
    .toUpperCase();
  const colour = COLOURS[id % COLOURS.length];
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96" width="256" height="256">
<rect width="96" height="96" fill="${colour}"/>
<circle cx="${(id * 37) % 96}" cy="${(id * 61) % 96}" r="44" fill="#fff" opacity=".1"/>
<text x="48" y="49" fill="#fff" font-family="system-ui,sans-serif" font-size="38" font-weight="600" text-anchor="middle" dominant-baseline="central">${initials}</text>
</svg>`;
}

/** A country's flag: the two letters of its code, written as the signs that fonts draw as one. */
export function drawFlag(code: string): string {
  const flag = code.replace(/[^A-Z]/g, '').replace(/./g, (letter) => `&#${0x1f1a5 + letter.charCodeAt(0)};`);
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 16">
<text x="12" y="8" font-size="19" text-anchor="middle" dominant-baseline="central">${flag}</text>
</svg>`;
}

/** The media type of a picture, told by its first bytes. */
export function pictureType(content: Buffer): string {
  const start = content.toString('latin1', 0, 12);
  if (start.startsWith('\x89PNG')) return 'image/png';
  if (start.startsWith('\xff\xd8')) return 'image/jpeg';
  if (start.startsWith('GIF8')) return 'image/gif';
  if (start.startsWith('RIFF') && start.endsWith('WEBP')) return 'image/webp';
  return 'application/octet-stream';
}
