import type * as Device from '@/platform/files/rebuildFile';
import { fileBytes, putFileBytes } from './fileSystem';

export type { FilePart, ReadableFile } from '@/platform/files/rebuildFile';

export const rebuildFile: typeof Device.rebuildFile = async (from, to, plan) => {
  const content = new Uint8Array(fileBytes(from));
  const read = async (start: number, length: number) => content.slice(start, start + length);
  const parts = await plan({ size: content.length, read });
  if (!parts) return false;
  const pieces = parts.map((part) => (part instanceof Uint8Array ? part : content.slice(part.from, part.to)));
  await putFileBytes(to, Buffer.concat(pieces));
  return true;
};
