import { id, list, type Read, record, text } from '@/lib/readers';

/** A step in which the assistant builds an app or a file. */
export const buildStep = record(
  {},
  { tool: text, op: text, path: text, status: text, detail: text, diff: text },
);
export type BuildStep = Read<typeof buildStep>;

export const buildFile = record({}, { file: text, name: text, ext: text, mime: text, conversation_id: id });
export type BuildFile = Read<typeof buildFile>;

/**
 * A presentation: paths in the conversation's sandbox of its source (`spec`), the pictures of its slides, and the
 * exported files.
 */
export const deckBody = record(
  {},
  { spec: text, slides: list(text), pptx: text, pdf: text, title: text, template: text },
);
export type DeckBody = Read<typeof deckBody>;
