/*
 * Checks that a file's name becomes one path segment with an ending that suits its type.
 */
import { expect, it } from 'vitest';
import { deviceFileName } from './device-file-name';

// In "../../etc/passwd" the slashes turn into "_" first, then the leading dots, which gives
// "__.._etc_passwd"; text/plain adds ".txt".
it.each([
  ['Balance 2024.pdf', 'application/pdf', 'Balance 2024.pdf'],
  ['Voucher', 'application/pdf; charset=binary', 'Voucher.pdf'],
  ['Informe año 1.2 final', 'image/png', 'Informe año 1.2 final.png'],
  ['Balance 31.12.2026', 'application/pdf', 'Balance 31.12.2026.pdf'],
  ['SCAN.JPEG', 'image/jpeg', 'SCAN.JPEG'],
  ['notes', '', 'notes'],
  ['../../etc/passwd', 'text/plain', '__.._etc_passwd.txt'],
  ['a/b\\c:d.csv', 'text/csv', 'a_b_c_d.csv'],
  ['..', 'text/plain', '_.txt'],
  ['', 'text/plain', '_.txt'],
])('keeps "%s" of type "%s" as "%s"', (name, type, kept) => {
  expect(deviceFileName(name, type)).toBe(kept);
});
