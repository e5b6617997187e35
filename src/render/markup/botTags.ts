/*
 * Reads the cards of bots and groups from tags in a text, in the order of their first appearance.
 */
import { tagBlocks } from './replyMarkup';

export type BotCard = { kind: 'bot' | 'group'; id: string };

const isBotTag = (name: string) => name === 'qelbot' || name === 'qelbotgroup';

/** Reads `id="scout"`. */
export const botIdOf = (attributes: string): string =>
  /^id\s*=\s*(["'])([\w-]+)\1$/.exec(attributes)?.[2] ?? '';

export function parseBotCards(text: string): BotCard[] {
  if (!text.includes('<qelbot')) return [];
  const cards = new Map<string, BotCard>();
  for (const { name, attributes, body } of tagBlocks(text, isBotTag)) {
    const id = botIdOf(attributes);
    // The body must be there but blank: a tag without one gives no card.
    if (!id || body?.trim() !== '') continue;
    const kind = name === 'qelbotgroup' ? 'group' : 'bot';
    // The key includes the kind, so a bot and a group may share an id.
    if (!cards.has(`${kind} ${id}`)) cards.set(`${kind} ${id}`, { kind, id });
  }
  return [...cards.values()];
}
