import type { Service } from '../../core/service';
import type { ReplyWriter } from '../replyWriter';
import type { Turn } from '../turn';

export type Scene = ReplyWriter & { turn: Turn; prompt: string; service: Service };

export type Script = (scene: Scene) => Promise<void>;

/** Fails with an error code for which the app has a text. */
export class ReplyFailure extends Error {
  constructor(readonly code: string) {
    super(code);
  }
}

export const block = (tag: string, body: object) => `<${tag}>${JSON.stringify(body)}</${tag}>`;
