import { anything, id, list, nameText, type Read, record, text } from '@/lib/readers';

/** A bot as the author of something. */
export const botAuthor = record({}, { id, name: nameText, color: text, shape: text, expression: text });
export type BotAuthor = Read<typeof botAuthor>;

/** An assistant of the user's own. */
export const bot = record(
  { id },
  {
    name: nameText,
    /** Name of a tone of the theme. */
    color: text,
    shape: text,
    expression: text,
    /** The connectors it may use; null: all that the account has added. */
    connector_ids: list(id),
    /** The project whose knowledge it has. */
    project_id: id,
    connectors: list(record({ id }, { name: nameText })),
    capabilities: anything,
  },
);
export type Bot = Read<typeof bot>;
