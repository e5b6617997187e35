/*
 * Fetches one large file as a series of HTTP range requests and joins the pieces in a part file,
 * with a small JSON file beside it that holds the ETag and the total size. Each turn of the loop
 * downloads the next piece under a temporary name, checks that it continues the part, appends it
 * and then saves the record. Where to continue is read from the part's size on disk, not from a
 * stored counter. If appending fails, a flag shared by the whole module is turned off and the
 * caller gets the `RANGES_UNAVAILABLE` error.
 */
import { isGone, isTemporaryStatus } from '@/api/request/apiError';
import { isRecord } from '@/lib/isRecord';
import { pause } from '@/lib/pause';
import { appendToFile } from '@/platform/files/appendToFile';
import { moveFile, removeFile } from '@/platform/files/fileSystem';
import { readJson, writeSafely } from '@/platform/files/safeFiles';
import { downloadMedia, header, type MediaAnswer, mediaErrorStatus } from './downloadMedia';
import { clearedError, sizeOf } from './mediaFolder';

const MIN_RANGE_BYTES = 1_048_576;
const MAX_RANGE_BYTES = 8_388_608;
/**
 * How long one range should take: shorter ranges need more requests, longer ones lose more when the
 * connection breaks.
 */
const TARGET_RANGE_MS = 6000;
/**
 * Counts failures in a row, since every successful answer sets the counter back to 0. The fourth
 * one in a row is thrown.
 */
const RETRIES = 3;

export const RANGES_UNAVAILABLE = 'media ranges unavailable';

/** `total` is the size of the whole file in bytes. */
type PartInfo = { etag: string; total: number };
type Part = { receivedBytes: number; info: PartInfo | null };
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

/** Reads a header such as "bytes 0-1048575/8388608". */
export function contentRange(value: string): ByteRange | null {
  const [, start, end, total] = /^bytes +(\d+)-(\d+)\/(\d+)$/i.exec(value.trim()) ?? [];
  return total ? { start: Number(start), end: Number(end), total: Number(total) } : null;
}

/**
 * Without a positive total the record is useless and null is returned. A missing ETag is tolerated
 * as '', and later answers are then compared by their total only.
 */
export async function readPartInfo(infoUri: string): Promise<PartInfo | null> {
  const stored = await readJson(infoUri);
  if (!isRecord(stored) || typeof stored.total !== 'number' || stored.total <= 0) return null;
  return { etag: typeof stored.etag === 'string' ? stored.etag : '', total: stored.total };
}

export async function dropPart(partUri: string, infoUri: string): Promise<void> {
  await Promise.allSettled([removeFile(partUri), removeFile(infoUri)]);
}

/**
 * Continues only from a part that has a readable record and isn't longer than its total. Anything
 * else is deleted, so the download begins at byte 0.
 */
async function storedPart({ partUri, infoUri }: RangedDownload): Promise<Part> {
  const info = await readPartInfo(infoUri);
  const receivedBytes = info ? await sizeOf(partUri) : 0;
  if (info && receivedBytes <= info.total) return { receivedBytes, info };
  await dropPart(partUri, infoUri);
  return { receivedBytes: 0, info: null };
}

/**
 * The end of a range is inclusive, hence the -1: with 1048576 bytes received and a length of
 * 1048576, the header is "bytes=1048576-2097151". A known total caps the end. `If-Range` makes the
 * server send the whole file with status 200 if it has changed.
 */
function rangeHeaders({ receivedBytes, info }: Part, rangeLength: number): Record<string, string> {
  const end = Math.min(info?.total ?? Number.POSITIVE_INFINITY, receivedBytes + rangeLength) - 1;
  const etag = info?.etag ?? '';
  // A weak ETag doesn't guarantee that the bytes are the same.
  const sameFile = receivedBytes > 0 && etag && !etag.startsWith('W/');
  return { Range: `bytes=${receivedBytes}-${end}`, ...(sameFile && { 'If-Range': etag }) };
}

/**
 * Null means that the piece must not be appended: it starts elsewhere, its size on disk differs
 * from the announced range, or it belongs to another version of the file. ETags are compared only
 * if both sides have one.
 */
function matchingRange(answer: MediaAnswer, size: number, { receivedBytes, info }: Part): ByteRange | null {
  const range = contentRange(header(answer, 'Content-Range'));
  if (!range || range.start !== receivedBytes || range.end - range.start + 1 !== size) return null;
  const etag = header(answer, 'ETag');
  const isOtherFile = info && (info.total !== range.total || (info.etag && etag && info.etag !== etag));
  return isOtherFile ? null : range;
}

/**
 * Downloads a large file in several requests. After an interruption, the next call continues where this one
 * stopped.
 */
export async function downloadInRanges(download: RangedDownload): Promise<void> {
  const { partUri, infoUri, onProgress, signal } = download;
  // A new name each time, because an aborted download may still be writing to the old file.
  const rangeUri = `${partUri}.${Date.now()}.piece.tmp`;
  const discardRange = () => removeFile(rangeUri).catch(() => {});

  let part = await storedPart(download);
  let rangeLength = MIN_RANGE_BYTES;
  let failures = 0;
  let restarted = false;

  // Allowed once per call, otherwise a server whose ranges never fit would keep the loop running
  // forever.
  async function restart() {
    if (restarted) throw new Error('media ranges do not line up');
    restarted = true;
    await dropPart(partUri, infoUri);
    part = { receivedBytes: 0, info: null };
    rangeLength = MIN_RANGE_BYTES;
  }

  // Returning normally means that the loop tries again, throwing ends the download. The abort is
  // checked first, because a cancelled request also arrives here as an error and must not be
  // retried.
  async function afterFailure(error: unknown) {
    await discardRange();
    if (signal.aborted) throw clearedError();
    const status = mediaErrorStatus(error);
    // 416 says that the requested range lies outside the file, so the stored part can't be
    // continued.
    if (status === 416) return restart();
    if (isGone(status)) await dropPart(partUri, infoUri);
    failures += 1;
    if (!isTemporaryStatus(status) || failures > RETRIES) throw error;
    // Waits 1, 2 and then 4 seconds.
    await pause(1000 * 2 ** (failures - 1));
    rangeLength = MIN_RANGE_BYTES;
  }

  // Shows the bytes of an earlier call at once, before the first request. If the part is already
  // complete, the loop below doesn't run.
  if (part.info) onProgress(part.receivedBytes, part.info.total);
  while (!part.info || part.receivedBytes < part.info.total) {
    if (signal.aborted) throw clearedError();
    const { receivedBytes, info } = part;
    const startedAt = Date.now();
    let answer: MediaAnswer;
    try {
      answer = await downloadMedia(await download.url(), rangeUri, {
        headers: rangeHeaders(part, rangeLength),
        onBytes: (bytes) => onProgress(receivedBytes + bytes, info?.total ?? 0),
        signal,
      });
    } catch (error) {
      await afterFailure(error);
      continue;
    }
    // The abort may come just after the last byte, when the request no longer fails. Nothing may
    // be appended then.
    if (signal.aborted) {
      await discardRange();
      throw clearedError();
    }
    failures = 0;
    const size = await sizeOf(rangeUri);

    // The server has sent the whole file instead of a range.
    if (answer.status === 200) {
      // Without a usable `Content-Length`, the size on disk stands in for it, so only an empty
      // file is refused.
      const announced = Number(header(answer, 'Content-Length')) || size;
      if (size > 0 && announced === size) return moveFile(rangeUri, partUri);
      await discardRange();
      throw new Error('media download is incomplete');
    }

    const range = matchingRange(answer, size, part);
    if (!range) {
      await discardRange();
      await restart();
      continue;
    }
    // The bytes are stored before the record. If the app ends in between on the first range,
    // `storedPart` finds no record and starts over. On later ranges the old record still has the
    // right total.
    await appendRange(download, rangeUri, receivedBytes, size);
    const updatedInfo = { etag: info?.etag || header(answer, 'ETag'), total: range.total };
    part = { receivedBytes: receivedBytes + size, info: updatedInfo };
    await writeSafely(infoUri, JSON.stringify(updatedInfo));
    onProgress(part.receivedBytes, updatedInfo.total);
    const speed = size / Math.max(1, Date.now() - startedAt);
    // Example: 1048576 bytes in 2000 ms make the next range 3145728 bytes long. At 750 ms or less
    // the upper limit of 8388608 is reached.
    rangeLength = Math.min(MAX_RANGE_BYTES, Math.max(MIN_RANGE_BYTES, Math.round(speed * TARGET_RANGE_MS)));
  }
}

/**
 * The first piece simply becomes the part. Errors of appending are ignored here, because the size
 * check below decides: 1048576 bytes plus a piece of 500 must give 1049076. If they don't, the
 * part may be damaged and is dropped.
 */
async function appendRange(download: RangedDownload, rangeUri: string, receivedBytes: number, size: number) {
  const { partUri, infoUri, signal } = download;
  if (receivedBytes === 0) await moveFile(rangeUri, partUri);
  else {
    await appendToFile(rangeUri, partUri).catch(() => {});
    await removeFile(rangeUri).catch(() => {});
  }
  if ((await sizeOf(partUri)) === receivedBytes + size) return;
  if (signal.aborted) throw clearedError();
  rangesWork = false;
  await dropPart(partUri, infoUri);
  throw new Error(RANGES_UNAVAILABLE);
}
