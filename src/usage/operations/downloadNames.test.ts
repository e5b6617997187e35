import { responseName } from './downloadNames';

test.each([
  [`attachment; filename="old.pdf"; filename*=UTF-8''new%20%E6%B8%AF.pdf`, 'new 港.pdf'],
  [`attachment; filename*=utf-8''%E6%B8; filename="plain.pdf"`, 'plain.pdf'],
  ['attachment; FILENAME="../../etc/passwd"', '.._.._etc_passwd'],
  ['attachment; filename=".."', 'file'],
  ['attachment', 'fallback.md'],
])('%s names %s', (header, name) => {
  expect(responseName({ 'content-disposition': header }, 'fallback.md')).toBe(name);
});
