import { isGone, isTemporaryStatus } from '@/api/request/apiError';
import { isRecord } from '@/lib/isRecord';
import { pause } from '@/lib/pause';
import { appendToFile } from '@/platform/files/appendToFile';
import { moveFile, removeFile } from '@/platform/files/fileSystem';
import { readJson, writeSafely } from '@/platform/files/safeFiles';
import { downloadMedia, header, type MediaAnswer, mediaErrorStatus } from './downloadMedia';
import { clearedError, sizeOf } from './mediaFolder';

const SMALLEST_RANGE = 1_048_576;
const LARGEST_RANGE = 8_388_608;
/**
 * How long one range should take: shorter ranges need more requests, longer ones lose more when the
 * connection breaks.
 */
const RANGE_MS = 6000;
const RETRIES = 3;

export const RANGES_UNAVAILABLE = 'media ranges unavailable';

type PartInfo = { etag: string; total: number };
type Part = { have: number; info: PartInfo | null };
type ByteRange = { start: number; end: number; total: number };

type RangedDownload = {
  /** Called before every range, because the access token may have changed. */
  url(): string | Promise<string>;
  partUri: string;
  infoUri: string;
  onProgress(received: number, total: number): void;
  signal: AbortSignal;
};

let rangesWork = true;
/** False after this device has failed to append to a file. Files are then downloaded in one request. */
export const canDownloadInRanges = () => rangesWork;

export function contentRange(value: string): ByteRange | null {
  const [, start, end, total] = /^bytes +(\d+)-(\d+)\/(\d+)$/i.exec(value.trim()) ?? [];
  return total ? { start: Number(start), end: Number(end), total: Number(total) } : null;
}

export async function readPartInfo(infoUri: string): Promise<PartInfo | null> {
  const stored = await readJson(infoUri);
  if (!isRecord(stored) || typeof stored.total !== 'number' || stored.total <= 0) return null;
  return { etag: typeof stored.etag === 'string' ? stored.etag : '', total: stored.total };
}

export async function dropPart(partUri: string, infoUri: string): Promise<void> {
  await Promise.allSettled([removeFile(partUri), removeFile(infoUri)]);
}

async function storedPart({ partUri, infoUri }: RangedDownload): Promise<Part> {
  const info = await readPartInfo(infoUri);
  const have = info ? await sizeOf(partUri) : 0;
  if (info && have <= info.total) return { have, info };
  await dropPart(partUri, infoUri);
  return { have: 0, info: null };
}

function rangeHeaders({ have, info }: Part, length: number): Record<string, string> {
  const end = Math.min(info?.total ?? Number.POSITIVE_INFINITY, have + length) - 1;
  const etag = info?.etag ?? '';
  // A weak ETag doesn't guarantee that the bytes are the same.
  const sameFile = have > 0 && etag && !etag.startsWith('W/');
  return { Range: `bytes=${have}-${end}`, ...(sameFile && { 'If-Range': etag }) };
}

function fittingRange(answer: MediaAnswer, size: number, { have, info }: Part): ByteRange | null {
  const range = contentRange(header(answer, 'Content-Range'));
  if (!range || range.start !== have || range.end - range.start + 1 !== size) return null;
  const etag = header(answer, 'ETag');
  const isOther = info && (info.total !== range.total || (info.etag && etag && info.etag !== etag));
  return isOther ? null : range;
}

/** After an interruption, the next call continues where this one stopped. */
export async function downloadInRanges(download: RangedDownload): Promise<void> {
  const { partUri, infoUri, onProgress, signal } = download;
  // A new name each time, because an aborted download may still be writing to the old file.
  const pieceUri = `${partUri}.${Date.now()}.piece.tmp`;
  const discardPiece = () => removeFile(pieceUri).catch(() => {});

  let part = await storedPart(download);
  let length = SMALLEST_RANGE;
  let failures = 0;
  let restarted = false;

  async function restart() {
    if (restarted) throw new Error('media ranges do not line up');
    restarted = true;
    await dropPart(partUri, infoUri);
    part = { have: 0, info: null };
    length = SMALLEST_RANGE;
  }

  async function afterFailure(error: unknown) {
    await discardPiece();
    if (signal.aborted) throw clearedError();
    const status = mediaErrorStatus(error);
    if (status === 416) return restart();
    if (isGone(status)) await dropPart(partUri, infoUri);
    failures += 1;
    if (!isTemporaryStatus(status) || failures > RETRIES) throw error;
    await pause(1000 * 2 ** (failures - 1));
    length = SMALLEST_RANGE;
  }

  if (part.info) onProgress(part.have, part.info.total);
  while (!part.info || part.have < part.info.total) {
    if (signal.aborted) throw clearedError();
    const { have, info } = part;
    const startedAt = Date.now();
    let answer: MediaAnswer;
    try {
      answer = await downloadMedia(await download.url(), pieceUri, {
        headers: rangeHeaders(part, length),
        onBytes: (bytes) => onProgress(have + bytes, info?.total ?? 0),
        signal,
      });
    } catch (error) {
      await afterFailure(error);
      continue;
    }
    if (signal.aborted) {
      await discardPiece();
      throw clearedError();
    }
    failures = 0;
    const size = await sizeOf(pieceUri);

    if (answer.status === 200) {
      const announced = Number(header(answer, 'Content-Length')) || size;
      if (size > 0 && announced === size) return moveFile(pieceUri, partUri);
      await discardPiece();
      throw new Error('media download is incomplete');
    }

    const range = fittingRange(answer, size, part);
    if (!range) {
      await discardPiece();
      await restart();
      continue;
    }
    await joinPiece(download, pieceUri, have, size);
    const grown = { etag: info?.etag || header(answer, 'ETag'), total: range.total };
    part = { have: have + size, info: grown };
    await writeSafely(infoUri, JSON.stringify(grown));
    onProgress(part.have, grown.total);
    const speed = size / Math.max(1, Date.now() - startedAt);
    length = Math.min(LARGEST_RANGE, Math.max(SMALLEST_RANGE, Math.round(speed * RANGE_MS)));
  }
}

async function joinPiece(download: RangedDownload, pieceUri: string, have: number, size: number) {
  const { partUri, infoUri, signal } = download;
  if (have === 0) await moveFile(pieceUri, partUri);
  else {
    await appendToFile(pieceUri, partUri).catch(() => {});
    await removeFile(pieceUri).catch(() => {});
  }
  if ((await sizeOf(partUri)) === have + size) return;
  if (signal.aborted) throw clearedError();
  rangesWork = false;
  await dropPart(partUri, infoUri);
  throw new Error(RANGES_UNAVAILABLE);
}
