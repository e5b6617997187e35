import type { Service } from '../../core/service';
import type { ReplyWriter } from '../replyWriter';
import type { Turn } from '../turn';

/** What a scripted reply plays with. */
export type Scene = ReplyWriter & { turn: Turn; prompt: string; service: Service };

export type Script = (scene: Scene) => Promise<void>;

/** A reply that fails with a code that the app words. */
export class ReplyFailure extends Error {
  constructor(readonly code: string) {
    super(code);
  }
}

/** A card or reference as replies name it. */
export const block = (tag: string, body: object) => `<${tag}>${JSON.stringify(body)}</${tag}>`;
