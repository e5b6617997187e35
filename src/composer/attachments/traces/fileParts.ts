import type { FilePart, ReadableFile } from '@/platform/files/rebuildFile';

/** Gives what stays of a picture, in order. */
export type PartsOf = (file: ReadableFile) => Promise<FilePart[]>;

/** Longer Exif data has its orientation in the beginning. */
export const EXIF_BYTES = 64 * 1024;

export const viewOf = ({ buffer, byteOffset, byteLength }: Uint8Array) =>
  new DataView(buffer, byteOffset, byteLength);

export const textAt = (bytes: Uint8Array, from: number, length: number) =>
  String.fromCharCode(...bytes.subarray(from, from + length));

export const bytesOf = (text: string) => Array.from(text, (letter) => letter.charCodeAt(0));
