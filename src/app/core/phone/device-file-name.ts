/** Viewers are chosen by a name's ending, so a name without one gets that of the file's type. */
const ENDINGS: Record<string, string> = {
  'application/pdf': '.pdf',
  'application/zip': '.zip',
  'application/msword': '.doc',
  'application/vnd.ms-excel': '.xls',
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet': '.xlsx',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document': '.docx',
  'image/jpeg': '.jpg',
  'image/png': '.png',
  'text/csv': '.csv',
  'text/html': '.html',
  'text/plain': '.txt',
};

/** The name under which a file is kept on the device: the given one, as a single segment of a path. */
export function deviceFileName(name: string, type: string): string {
  const segment = name.replace(/[\\/:*?"<>|\p{Cc}]/gu, '_').replace(/^\.+/, '_') || '_';
  const ending = ENDINGS[type.split(';')[0]?.trim().toLowerCase() ?? ''] ?? '';
  return /\.\w{1,5}$/.test(segment) ? segment : segment + ending;
}
