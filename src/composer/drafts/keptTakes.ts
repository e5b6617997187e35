import { removeFile } from '@/platform/files/fileSystem';
import type { TakesTranscript } from '@/voice/capture/takeFiles';
import type { KeptTake } from './composerDrafts';

/** The key of a text that says why the recording has no text yet. */
export const keptTakeHint = ({ isRefused }: KeptTake) =>
  isRefused ? 'capture.voiceRefusedHint' : 'capture.voiceRetryHint';

export const recordingUris = ({ earlier, uri }: KeptTake): readonly string[] => [...(earlier ?? []), uri];

export function removeRecordings(take: KeptTake | null | undefined) {
  for (const uri of take ? recordingUris(take) : []) removeFile(uri).catch(() => {});
}

/** Adds the recordings that already wait for their text, so that a composer has a single kept take. */
export const withEarlierTake = (earlier: KeptTake | null | undefined, take: KeptTake): KeptTake =>
  earlier
    ? { ...take, earlier: [...recordingUris(earlier), ...(take.earlier ?? [])], untriedSec: null }
    : take;

/** Returns the recordings that still have no text; null if there are none. */
export function withoutTranscribed(
  take: KeptTake,
  { finishedUris, isRefused }: TakesTranscript,
): KeptTake | null {
  const missing = recordingUris(take).filter((uri) => !finishedUris.includes(uri));
  const uri = missing.at(-1);
  return uri === undefined
    ? null
    : { ...take, uri, earlier: missing.slice(0, -1), isRefused, untriedSec: null };
}
