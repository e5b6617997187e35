/*
 * Writes one chat of each bot kind: a bot's own chat, a direct one and a group. Two bots are
 * shared between them, and the group holds both.
 */
import { HOUR } from '../../core/time';
import type { Bot } from '../state';
import type { StartChat } from './chatWriter';
import { SEEDED_CHATS } from './seedIds';

const helper: Bot = {
  id: 'b0000000-0000-4000-8000-000000000001',
  name: 'Ledger',
  color: 'moss',
  shape: 'drop',
};
const scout: Bot = {
  id: 'b0000000-0000-4000-8000-000000000002',
  name: 'Scout',
  color: 'clay',
  shape: 'cloud',
};

export function writeBotChats(chat: StartChat) {
  const bot = chat(SEEDED_CHATS.bot, 'Ledger', 11 * HOUR, { kind: 'bot', bot: helper });
  // Copied from the bot, because a message carries its author's name and looks in its own
  // metadata.
  const sender = {
    kind: 'bot',
    bot_id: helper.id,
    name: helper.name,
    color: helper.color,
    shape: helper.shape,
  };
  bot.replies('Two bills are due on Monday.', { metadata: { sender } });
  chat(SEEDED_CHATS.botDm, 'Scout', 30 * HOUR, { kind: 'bot_dm', bot: scout }).replies(
    'I found three flats.',
  );
  // The question goes to the group but mentions only the first bot, by id.
  chat(SEEDED_CHATS.botGroup, 'House hunt', 31 * HOUR, { kind: 'bot_group', bots: [helper, scout] }).asks(
    'Which flat can I afford?',
    { additional_kwargs: { mention_bots: [helper.id] } },
  );
}
