import { id, list, type Read, record, text } from '@/lib/readers';

/** One step of somebody's build job, as its card lists it. */
export const buildStep = record(
  {},
  { tool: text, op: text, path: text, status: text, detail: text, diff: text },
);
export type BuildStep = Read<typeof buildStep>;

/** A file in the sandbox of a conversation. */
export const buildFile = record({}, { file: text, name: text, ext: text, mime: text, conversation_id: id });
export type BuildFile = Read<typeof buildFile>;

/** A slide deck: its texts are paths in the sandbox of the conversation. */
export const deckBody = record(
  {},
  { spec: text, slides: list(text), pptx: text, pdf: text, title: text, template: text },
);
export type DeckBody = Read<typeof deckBody>;
