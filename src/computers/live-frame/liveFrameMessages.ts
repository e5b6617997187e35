import { flag, number, type Read, record, text } from '@/lib/readers';

export const readFrameMessage = record(
  { type: text },
  {
    seq: number,
    data: text,
    width: number,
    height: number,
    /** Number of an earlier picture that needn't be kept any longer. */
    replaces: number,
    /** Number of the earlier picture that the screen shows again. */
    ref: number,
    failed: text,
    stopped: flag,
  },
);

export type LiveFrameMessage = Read<typeof readFrameMessage>;
