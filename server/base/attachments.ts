/*
 * Declares stored files and decides who may use them, mostly by asking about the record that
 * res_model and res_id point to. The rights are small functions combined with either and both;
 * creators keep access of their own.
 */
import type { Declaration, Right } from '../orm/declaration.ts';
import { allOf, binaries, chars, integers } from '../orm/fields.ts';
import type { Rec } from '../orm/record.ts';
import { both, creator, either, mayRead } from '../orm/rights.ts';

/** The ids of the files on a record. */
export const documents = (record: Rec): number[] =>
  record.env
    .model('ir.attachment')
    .table.where('res_id', record.id)
    .filter((file) => file['res_model'] === record.model.name)
    .map((file) => file.id);

/**
 * Without a file the question is about the model as a whole, and the answer is yes.
 */
const readsRecord: Right = (env, file) => !file || mayRead(env, file.text('res_model'), file.number('res_id'));
const isLoose: Right = (_env, file) => !file?.get('res_model');
/**
 * Unlike readsRecord, this says no when there is no file.
 */
const changesRecord: Right = (env, file) => {
  if (!file || !readsRecord(env, file)) return false;
  const record = env.record(file.text('res_model'), file.number('res_id'));
  return record?.model.allows('write', record) ?? false;
};
const files = both(creator, either(isLoose, readsRecord));

/** Files on records. */
export const attachments: Record<string, Declaration> = {
  'ir.attachment': {
    order: 'id desc',
    access: { read: either(creator, readsRecord), create: files, write: files, unlink: either(creator, changesRecord) },
    fields: allOf(
      chars('name datas_fname type res_model'),
      integers('res_id'),
      chars('mimetype checksum url'),
      binaries('datas'),
    ),
  },
};
