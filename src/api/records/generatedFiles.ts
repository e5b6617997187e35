import { id, list, type Read, record, text } from '@/lib/readers';

export const buildStep = record(
  {},
  { tool: text, op: text, path: text, status: text, detail: text, diff: text },
);
export type BuildStep = Read<typeof buildStep>;

export const buildFile = record({}, { file: text, name: text, ext: text, mime: text, conversation_id: id });
export type BuildFile = Read<typeof buildFile>;

/** `spec`, `slides`, `pptx` and `pdf` are paths in the conversation's sandbox. */
export const deckBody = record(
  {},
  { spec: text, slides: list(text), pptx: text, pdf: text, title: text, template: text },
);
export type DeckBody = Read<typeof deckBody>;
