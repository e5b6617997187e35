import { flag, number, type Read, record, text } from '@/lib/readers';

export const readFrameMessage = record(
  { type: text },
  {
    seq: number,
    /** A JPEG file in base64. */
    data: text,
    width: number,
    height: number,
    /** The earlier picture that this one makes useless. */
    replaces: number,
    /** The earlier picture that the screen shows again or still. */
    ref: number,
    failed: text,
    stopped: flag,
  },
);

/** What the live frame channel says: "meta", "frame", "same" or "error". */
export type LiveFrameMessage = Read<typeof readFrameMessage>;
