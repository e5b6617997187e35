import { flag, number, type Read, record, text } from '@/lib/readers';

export const readFrameMessage = record(
  { type: text },
  {
    seq: number,
    data: text,
    width: number,
    height: number,
    replaces: number,
    /** Number of the earlier picture that the screen shows again. */
    ref: number,
    failed: text,
    stopped: flag,
  },
);

export type LiveFrameMessage = Read<typeof readFrameMessage>;
