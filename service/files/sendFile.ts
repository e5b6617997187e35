/*
 * Sends a file from the disk over HTTP, whole or in part, and lets browsers keep a copy that they
 * check each time. The order of the steps matters: a copy that is still current ends in 304 before
 * the type and the range are looked at, and a range counts only if the content is the one that the
 * client knows. Other senders share the check of the copy through revalidated.
 */
import { createReadStream, statSync } from 'node:fs';
import { extname } from 'node:path';
import { Readable } from 'node:stream';
import type { ApiContext } from '../core/http';

/**
 * Keys are in lower case with their dot, as typeOfName looks them up. Other code depends on the
 * values: sendForm tells videos by "video/", and PAGES picks the types to be sandboxed.
 */
const TYPES: Readonly<Record<string, string>> = {
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.png': 'image/png',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.mp4': 'video/mp4',
  '.mov': 'video/quicktime',
  '.webm': 'video/webm',
  '.m4v': 'video/mp4',
  '.mkv': 'video/x-matroska',
  '.avi': 'video/x-msvideo',
  '.mp3': 'audio/mpeg',
  '.m4a': 'audio/mp4',
  '.wav': 'audio/wav',
  '.pdf': 'application/pdf',
  '.svg': 'image/svg+xml',
  '.tif': 'image/tiff',
  '.tiff': 'image/tiff',
  '.csv': 'text/csv; charset=utf-8',
  '.md': 'text/markdown; charset=utf-8',
  '.note': 'text/markdown; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.log': 'text/plain; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.htm': 'text/html; charset=utf-8',
  '.xml': 'application/xml',
  '.json': 'application/json',
  '.zip': 'application/zip',
  '.tar': 'application/x-tar',
  '.docx': 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  '.xlsx': 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  '.pptx': 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  '.odp': 'application/vnd.oasis.opendocument.presentation',
  '.glb': 'model/gltf-binary',
  '.gltf': 'model/gltf+json',
  '.stl': 'model/stl',
  '.obj': 'model/obj',
  '.ply': 'model/ply',
  '.3mf': 'model/3mf',
};

/** Types that can contain scripts: opened directly, they must not run in the app's origin. */
const PAGES = /html|svg|\/xml/;

/**
 * Only the last ending counts, in either case: "A.PDF" is a PDF, while "a.tar.gz" is looked up as
 * ".gz" and gets the general type.
 */
export const typeOfName = (name: string) => TYPES[extname(name).toLowerCase()] ?? 'application/octet-stream';

/** The byte range of a Range header; null if there is none, or several. */
function readRange(header: string, size: number): { start: number; end: number } | 'outside' | null {
  // A header that doesn't match leaves both parts empty, as "bytes=-" does. The whole file is sent
  // then.
  const [, first = '', last = ''] = /^bytes=(\d*)-(\d*)$/.exec(header.trim()) ?? [];
  if (!first && !last) return null;
  // Without a first number, the last one counts bytes from the end. For 100 bytes, "-4" gives 96
  // to 99, "-500" gives everything, and "-0" is outside.
  if (!first)
    return Number(last) > 0 ? { start: Math.max(0, size - Number(last)), end: size - 1 } : 'outside';
  const start = Number(first);
  if (last && Number(last) < start) return null;
  // Both ends are included and the end is cut to the file: for 100 bytes, "40-500" becomes 40 to
  // 99, and "100-" is outside.
  return start < size ? { start, end: last ? Math.min(Number(last), size - 1) : size - 1 } : 'outside';
}

/** Versions of a file share one URL, so browsers must revalidate their copy each time. */
export function revalidated(c: ApiContext, path: string, form = ''): { etag: string; isKnown: boolean } {
  const { size, mtimeMs } = statSync(path);
  // The tag changes with the size or the time of the file. The form keeps apart the pictures made
  // from one file, such as two widths of the same page.
  const etag = `"${size.toString(36)}-${Math.round(mtimeMs).toString(36)}${form}"`;
  c.header('ETag', etag);
  c.header('Cache-Control', 'private, no-cache');
  return { etag, isKnown: c.req.header('If-None-Match') === etag };
}

/**
 * The path gives the bytes and the name gives the type. They differ for library files, which are
 * stored under a version number without an ending.
 */
export function sendFile(c: ApiContext, path: string, name = path): Response {
  const { size } = statSync(path);
  const { etag, isKnown } = revalidated(c, path);
  if (isKnown) return c.body(null, 304);
  const type = typeOfName(name);
  c.header('Content-Type', type);
  // Office types contain "xml" too, but not "/xml", so they aren't sandboxed.
  if (PAGES.test(type)) c.header('Content-Security-Policy', 'sandbox');
  c.header('X-Content-Type-Options', 'nosniff');
  c.header('Accept-Ranges', 'bytes');

  // Without an If-Range header the tag is compared with itself, so the range counts.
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
  // An empty file has the end -1 here, which no stream can be asked for, so it gets an empty body.
  // Otherwise the stream includes its end, like the range.
  return c.body(size === 0 ? '' : (Readable.toWeb(createReadStream(path, { start, end })) as ReadableStream));
}
