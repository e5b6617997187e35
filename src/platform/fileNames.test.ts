/*
 * Checks that names are cleaned, replaced by "file" or shortened without splitting a character.
 */
import { safeFileName } from './fileNames';

test.each([
  ['a/b: c?.pdf', 'a_b_ c_.pdf'],
  [' ', 'file'],
  ['..', 'file'],
  [`${'报'.repeat(100)}.pptx`, `${'报'.repeat(58)}.pptx`],
  [`${'a'.repeat(178)}😀b`, 'a'.repeat(178)],
])('%s becomes a file name', (name, safe) => {
  expect(safeFileName(name)).toBe(safe);
});
