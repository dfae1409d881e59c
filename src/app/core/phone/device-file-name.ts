/** Viewers are chosen by a name's ending: one that has none of its type's gets the first. */
const ENDINGS: Record<string, readonly string[]> = {
  'application/pdf': ['.pdf'],
  'application/zip': ['.zip', '.docx', '.xlsx', '.pptx', '.odt', '.ods', '.odp'],
  'application/msword': ['.doc', '.xls', '.ppt'],
  'application/vnd.ms-excel': ['.xls', '.csv'],
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet': ['.xlsx'],
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document': ['.docx'],
  'image/jpeg': ['.jpg', '.jpeg'],
  'image/png': ['.png'],
  'text/csv': ['.csv'],
  'text/html': ['.html', '.htm'],
  'text/plain': ['.txt', '.csv', '.json', '.log', '.md', '.xml'],
};

/** The name under which a file is kept on the device: the given one, as a single segment of a path. */
export function deviceFileName(name: string, type: string): string {
  const segment = name.replace(/[\\/:*?"<>|\p{Cc}]/gu, '_').replace(/^\.+/, '_') || '_';
  const endings = ENDINGS[type.split(';')[0]!.trim().toLowerCase()] ?? [''];
  return endings.some((ending) => segment.toLowerCase().endsWith(ending)) ? segment : segment + endings[0];
}
