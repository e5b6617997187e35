import { removeFile } from '@/platform/files/fileSystem';
import type { FoundWords } from '@/voice/capture/takeFiles';
import type { KeptTake } from './composerDrafts';

/** Says that a recording waits for its words, and why. */
export const whyKept = ({ isRefused }: KeptTake) =>
  isRefused ? 'capture.voiceRefusedHint' : 'capture.voiceRetryHint';

/** All that wait, in the order in which they were spoken. */
export const recordingsOf = ({ earlier, uri }: KeptTake): readonly string[] => [...(earlier ?? []), uri];

export function removeRecordings(take: KeptTake | null | undefined) {
  for (const uri of take ? recordingsOf(take) : []) removeFile(uri).catch(() => {});
}

/** On a bad line, several wait one behind the other. */
export const keptBehind = (last: KeptTake | null | undefined, take: KeptTake): KeptTake =>
  last ? { ...take, earlier: [...recordingsOf(last), ...(take.earlier ?? [])], untriedSec: null } : take;

/** What goes on waiting after another try. */
export function stillKept(take: KeptTake, { heard, isRefused }: FoundWords): KeptTake | null {
  const left = recordingsOf(take).filter((uri) => !heard.includes(uri));
  const uri = left.at(-1);
  return uri === undefined ? null : { ...take, uri, earlier: left.slice(0, -1), isRefused, untriedSec: null };
}
