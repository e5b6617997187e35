/*
 * Settles the type and name of an incoming file: a usable stated type wins over the extension, and
 * a name without an extension gets one from its type.
 */
import { extOfMime, mimeOfExt, UNKNOWN_MIME } from '@/files/mimeTypes';

const VALID_MIME_TYPE = /^[\w.+-]+\/[\w.+-]+$/;
const EXTENSION = /\.([a-z0-9]{1,8})$/i;

export function pickMime(candidates: readonly (string | null | undefined)[], name: string): string {
  const knownType = candidates
    .map((type) => type?.trim().toLowerCase() ?? '')
    .find((type) => type !== UNKNOWN_MIME && VALID_MIME_TYPE.test(type));
  if (knownType) return knownType;
  // "Scan.PDF" is looked up as "pdf", a name without an extension as an empty string.
  return mimeOfExt(name.match(EXTENSION)?.[1]?.toLowerCase() ?? '');
}

/** Other apps choose how to open a file by its extension. */
export function withExtension(name: string, mime: string): string {
  const extension = extOfMime(mime);
  return !extension || EXTENSION.test(name) ? name : `${name}.${extension}`;
}
