import { albumFileName, safeFileName } from './fileNames';

test.each([
  ['a/b: c?.pdf', 'a_b_ c_.pdf'],
  [' ', 'file'],
  ['..', 'file'],
  // U+202E reverses the text after it, so this name would be shown as "invoiceapk.pdf".
  ['invoice\u202efdp.apk', 'invoicefdp.apk'],
  [`${'报'.repeat(100)}.pptx`, `${'报'.repeat(58)}.pptx`],
  [`${'a'.repeat(178)}😀b`, 'a'.repeat(178)],
])('%s becomes a safe file name', (name, safe) => {
  expect(safeFileName(name)).toBe(safe);
});

test.each([
  ['Beach 50%.JPG', 'jpg', 'Beach 50_.jpg'],
  ['report v1.2', 'png', 'report v1.2.png'],
  ['.png', 'png', 'image.png'],
])('%s is renamed for the photo album', (name, extension, expected) => {
  expect(albumFileName(name, extension, 'image')).toBe(expected);
});
