const TONES = [
  undefined,
  '#cf3a40',
  '#f77f00',
  '#e7aa0b',
  '#3aa7e8',
  '#7a3b69',
  '#e8799b',
  '#009cb6',
  '#27408b',
  '#d1248f',
  '#1a936f',
  '#8e3ec3',
];

/** The colour behind one of the server's colour numbers; 0 and those beyond the last have none. */
export const colorTone = (color: number | false | undefined): string | undefined => TONES[color || 0];
