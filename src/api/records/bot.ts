import { anything, id, list, nameText, type Read, record, text } from '@/lib/readers';

export const botAuthor = record({}, { id, name: nameText, color: text, shape: text, expression: text });
export type BotAuthor = Read<typeof botAuthor>;

export const bot = record(
  { id },
  {
    name: nameText,
    color: text,
    shape: text,
    expression: text,
    /** The connectors that the bot may use; null: all of the account. */
    connector_ids: list(id),
    project_id: id,
    connectors: list(record({ id }, { name: nameText })),
    capabilities: anything,
  },
);
export type Bot = Read<typeof bot>;
