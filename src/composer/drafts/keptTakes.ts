import { removeFile } from '@/platform/files/fileSystem';
import type { FoundWords } from '@/voice/capture/takeFiles';
import type { KeptTake } from './composerDrafts';

export const whyKept = ({ isRefused }: KeptTake) =>
  isRefused ? 'capture.voiceRefusedHint' : 'capture.voiceRetryHint';

export const recordingsOf = ({ earlier, uri }: KeptTake): readonly string[] => [...(earlier ?? []), uri];

export function removeRecordings(take: KeptTake | null | undefined) {
  for (const uri of take ? recordingsOf(take) : []) removeFile(uri).catch(() => {});
}

export const keptBehind = (last: KeptTake | null | undefined, take: KeptTake): KeptTake =>
  last ? { ...take, earlier: [...recordingsOf(last), ...(take.earlier ?? [])], untriedSec: null } : take;

/** Returns the recordings that still have no text; null if there are none. */
export function stillKept(take: KeptTake, { heard, isRefused }: FoundWords): KeptTake | null {
  const left = recordingsOf(take).filter((uri) => !heard.includes(uri));
  const uri = left.at(-1);
  return uri === undefined ? null : { ...take, uri, earlier: left.slice(0, -1), isRefused, untriedSec: null };
}
