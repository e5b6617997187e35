import type { KeptTake } from './composerDrafts';

/** Says that a recording waits for its words, and why. */
export const whyKept = ({ isRefused }: Pick<KeptTake, 'isRefused'>) =>
  isRefused ? 'capture.voiceRefusedHint' : 'capture.voiceRetryHint';
