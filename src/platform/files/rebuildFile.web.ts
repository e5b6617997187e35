import { readContent, writeContent } from './browserFiles';
import type * as Device from './rebuildFile';

export type { FilePart, ReadableFile } from './rebuildFile';

export const rebuildFile: typeof Device.rebuildFile = async (from, to, plan) => {
  const content = await readContent(from);
  const read = async (start: number, length: number) =>
    new Uint8Array(await content.slice(start, start + length).arrayBuffer());
  const parts = await plan({ size: content.size, read });
  if (!parts) return false;
  const pieces = parts.map((part) => (part instanceof Uint8Array ? part : content.slice(part.from, part.to)));
  await writeContent(to, new Blob(pieces, { type: content.type }));
  return true;
};
