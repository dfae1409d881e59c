import { Download, get, type Exchange } from '../http/routes.ts';
import { Rec } from '../orm/record.ts';
import { toId, type Value } from '../orm/values.ts';
import { drawCode, LONGEST_TEXT } from './code.ts';
import { drawFlag, drawPicture, pictureType } from './pictures.ts';
import { sampleFile } from './sample-files.ts';

/** Pictures of people and things are for everybody, since a page may ask for them without a session. */
function image({ app, env, parts, params, headers }: Exchange): Download {
  const model = String(parts['model'] ?? params['model']);
  const id = toId(parts['id'] ?? params['id']) ?? 0;
  const name = parts['field'] ?? String(params['field'] ?? 'image');
  const record = app.models.has(model) ? env.record(model, id) : undefined;
  if (record && name === 'qr_code') return new Download(linkCode(record, headers.host ?? ''), 'image/svg+xml');
  const field = record?.model.field(name);
  if (field?.type === 'binary' && !field.secret) {
    if (!field.picture) record?.demand('read');
    const content = decoded(record?.get(name));
    if (content) return new Download(content, pictureType(content));
  }
  const drawn = record && model === 'res.country' ? drawFlag(record.text('code')) : drawPicture(id, record?.name ?? '');
  return new Download(drawn, 'image/svg+xml');
}

/** The record's page as a QR code; where the whole address is too long, the record's number alone stands for its name. */
function linkCode(record: Rec, host: string): string {
  const address = `http://${host}${record.text('website_url')}`;
  return drawCode(address.length > LONGEST_TEXT ? address.replace(/[^/]+-(?=\d+$)/, '') : address);
}

/** A file on a record, for whoever reads that record. */
function attachment({ env, parts, setHeader }: Exchange): Download {
  const file = new Rec(env.model('ir.attachment'), Number(parts['id'])).demand('read');
  const content = decoded(file.get('datas'));
  setHeader('Content-Disposition', `attachment; filename*=UTF-8''${encodeURIComponent(file.name)}`);
  return content ? new Download(content, file.text('mimetype') || pictureType(content)) : sampleFile(file.name);
}

/** A stored file may have come as a data address. */
const decoded = (value: Value): Buffer | undefined =>
  typeof value === 'string' && value ? Buffer.from(value.replace(/^data:[^,]*,/, ''), 'base64') : undefined;

const forPage = { open: true };

export const deliveryRoutes = [
  get('/web/image', image, forPage),
  get('/web/image/:model/:id/:field{/:size}?', image, forPage),
  get('/web/content/:id(\\d+)', attachment),
];
