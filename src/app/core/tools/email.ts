const PATTERN = /^[_A-Za-z0-9-+]+(\.[_A-Za-z0-9-]+)*@[A-Za-z0-9-]+(\.[A-Za-z0-9]+)*(\.[A-Za-z]{2,})$/;
const MAX_LENGTH = 70;

/** What the server accepts as an e-mail address. */
export const isEmail = (text: unknown): boolean =>
  typeof text === 'string' && text.length <= MAX_LENGTH && PATTERN.test(text);
