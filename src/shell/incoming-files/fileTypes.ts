/** The first extension of a type is the one a nameless file of it gets. */
const TYPES: readonly (readonly [extension: string, type: string])[] = [
  ['pdf', 'application/pdf'],
  ['doc', 'application/msword'],
  ['docx', 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'],
  ['xls', 'application/vnd.ms-excel'],
  ['xlsx', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'],
  ['ppt', 'application/vnd.ms-powerpoint'],
  ['pptx', 'application/vnd.openxmlformats-officedocument.presentationml.presentation'],
  ['txt', 'text/plain'],
  ['md', 'text/markdown'],
  ['csv', 'text/csv'],
  ['json', 'application/json'],
  ['html', 'text/html'],
  ['htm', 'text/html'],
  ['xml', 'application/xml'],
  ['rtf', 'application/rtf'],
  ['epub', 'application/epub+zip'],
  ['zip', 'application/zip'],
  ['rar', 'application/vnd.rar'],
  ['7z', 'application/x-7z-compressed'],
  ['jpg', 'image/jpeg'],
  ['jpeg', 'image/jpeg'],
  ['png', 'image/png'],
  ['gif', 'image/gif'],
  ['webp', 'image/webp'],
  ['heic', 'image/heic'],
  ['heif', 'image/heif'],
  ['mp3', 'audio/mpeg'],
  ['m4a', 'audio/mp4'],
  ['wav', 'audio/wav'],
  ['aac', 'audio/aac'],
  ['amr', 'audio/amr'],
  ['mp4', 'video/mp4'],
  ['mov', 'video/quicktime'],
];
const ANY_TYPE = 'application/octet-stream';
const REAL_TYPE = /^[\w.+-]+\/[\w.+-]+$/;
const EXTENSION = /\.([a-z0-9]{1,8})$/i;

/** The first type that says something, else the one of the name. */
export function pickMime(candidates: readonly (string | null | undefined)[], name: string): string {
  const given = candidates
    .map((type) => type?.trim().toLowerCase() ?? '')
    .find((type) => type !== ANY_TYPE && REAL_TYPE.test(type));
  if (given) return given;
  const extension = name.match(EXTENSION)?.[1]?.toLowerCase();
  return TYPES.find(([known]) => known === extension)?.[1] ?? ANY_TYPE;
}

/** Other apps open a file by its extension. */
export function withExtension(name: string, mime: string): string {
  const extension = TYPES.find(([, type]) => type === mime)?.[0];
  return !extension || EXTENSION.test(name) ? name : `${name}.${extension}`;
}

/** A name that stays in its folder, whatever the other app called the file. */
export function safeFileName(name: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what has to go
  const plain = name.replace(/[/\\\u0000-\u001f]/g, '_').trim();
  return /^\.{0,2}$/.test(plain) ? 'file' : plain;
}
