import { createReadStream, statSync } from 'node:fs';
import { extname } from 'node:path';
import { Readable } from 'node:stream';
import type { ApiContext } from '../core/http';

const TYPES: Readonly<Record<string, string>> = {
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.png': 'image/png',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.mp4': 'video/mp4',
  '.mov': 'video/quicktime',
  '.webm': 'video/webm',
  '.mp3': 'audio/mpeg',
  '.m4a': 'audio/mp4',
  '.wav': 'audio/wav',
  '.pdf': 'application/pdf',
  '.csv': 'text/csv; charset=utf-8',
  '.md': 'text/markdown; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.json': 'application/json',
};

/** Never a page: what users upload must not run in the origin of the app. */
export const typeOfName = (name: string) => TYPES[extname(name).toLowerCase()] ?? 'application/octet-stream';

/** First and last byte that a Range header asks for; null when it asks for none that we can serve alone. */
function readRange(header: string, size: number): { start: number; end: number } | 'outside' | null {
  const [, first = '', last = ''] = /^bytes=(\d*)-(\d*)$/.exec(header.trim()) ?? [];
  if (!first && !last) return null;
  if (!first)
    return Number(last) > 0 ? { start: Math.max(0, size - Number(last)), end: size - 1 } : 'outside';
  const start = Number(first);
  if (last && Number(last) < start) return null;
  return start < size ? { start, end: last ? Math.min(Number(last), size - 1) : size - 1 } : 'outside';
}

/** A file, whole or the part that was asked for. */
export function sendFile(c: ApiContext, path: string, name = path): Response {
  const { size, mtimeMs } = statSync(path);
  const etag = `"${size.toString(36)}-${Math.round(mtimeMs).toString(36)}"`;
  c.header('Content-Type', typeOfName(name));
  c.header('X-Content-Type-Options', 'nosniff');
  c.header('ETag', etag);
  c.header('Accept-Ranges', 'bytes');
  c.header('Cache-Control', 'private, max-age=300');

  const changed = (c.req.header('If-Range') ?? etag) !== etag;
  const range = changed ? null : readRange(c.req.header('Range') ?? '', size);
  if (range === 'outside') {
    c.header('Content-Range', `bytes */${size}`);
    return c.json({ detail: 'Range not satisfiable' }, 416);
  }
  const { start, end } = range ?? { start: 0, end: size - 1 };
  c.header('Content-Length', String(end - start + 1));
  if (range) c.header('Content-Range', `bytes ${start}-${end}/${size}`);
  c.status(range ? 206 : 200);
  return c.body(size === 0 ? '' : (Readable.toWeb(createReadStream(path, { start, end })) as ReadableStream));
}
