import { extOfMime, mimeOfExt, UNKNOWN_MIME } from '@/files/mimeTypes';

const REAL_TYPE = /^[\w.+-]+\/[\w.+-]+$/;
const EXTENSION = /\.([a-z0-9]{1,8})$/i;

export function pickMime(candidates: readonly (string | null | undefined)[], name: string): string {
  const given = candidates
    .map((type) => type?.trim().toLowerCase() ?? '')
    .find((type) => type !== UNKNOWN_MIME && REAL_TYPE.test(type));
  if (given) return given;
  return mimeOfExt(name.match(EXTENSION)?.[1]?.toLowerCase() ?? '');
}

/** Other apps choose how to open a file by its extension. */
export function withExtension(name: string, mime: string): string {
  const extension = extOfMime(mime);
  return !extension || EXTENSION.test(name) ? name : `${name}.${extension}`;
}
