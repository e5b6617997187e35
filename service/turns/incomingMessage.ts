/*
 * Turns the body of a send request into the fields of a user's message. Content is either plain
 * text or a list of blocks, and an unusable body is refused before anything is returned. What the
 * user picked beside the text goes into additional_kwargs after a check against the known skills
 * and connectors. Nothing is stored here; the caller adds the message to the conversation.
 */
import type { Account } from '../account/state';
import { personRecord } from '../chats/people';
import type { Conversation, Message } from '../chats/state';
import { connectorCatalogue } from '../connectors/catalogue';
import { type Fields, refuse, textOf, textsOf } from '../core/http';
import type { State } from '../features';
import { knownSkills } from '../skills/state';

function contentOf({ message, message_content: blocks }: Fields): Message['content'] {
  // The blocks may come as a list or as JSON text of one. Text that doesn't parse is refused,
  // while JSON that isn't a list falls back to the plain message.
  let list: unknown = blocks;
  if (typeof blocks === 'string' && blocks) {
    try {
      list = JSON.parse(blocks);
    } catch {
      return refuse(400, 'The attachments are not JSON');
    }
  }
  if (!Array.isArray(list) || list.length === 0) return textOf(message);
  const text = textOf(message);
  // Text goes before the blocks unless the list already has that exact string: "Hi" with [image]
  // becomes ["Hi", image], while ["Hi", image] stays as it is. Blank text isn't added.
  return text.trim() && !list.includes(text) ? [text, ...list] : list;
}

/**
 * A scenario, skill or connector that isn't known is left out without an error, and so is its key.
 */
function chosenWith(state: State, account: Account, body: Fields): Fields {
  const { scenario_intent: scenario, skill_id: skillId, mention_connectors: named } = body;
  const skill = knownSkills(state.skills, account).find(({ id }) => id === skillId);
  // Accepts a comma-separated string or a list of ids. The order of the mentions follows the
  // catalogue, not the request.
  const ids = typeof named === 'string' ? named.split(',') : textsOf(named);
  const mentions = connectorCatalogue().filter(({ id }) => ids.includes(id));
  return {
    ...((scenario === 'image' || scenario === 'video') && { scenario }),
    ...(skill && {
      skill: { id: skill.id, name_zh: skill.name_zh, name_en: skill.name_en, icon: skill.icon },
    }),
    ...(mentions.length > 0 && { mentions }),
  };
}

export function incomingMessage(
  state: State,
  account: Account,
  conversation: Conversation,
  body: Fields,
): Pick<Message, 'id' | 'content' | 'metadata' | 'additional_kwargs'> {
  const content = contentOf(body);
  const id = textOf(body.client_msg_id) || refuse(400, 'A client message id is missing');
  // A list needs no such check, as contentOf returns one only if it has entries. This line relies
  // on refuse throwing, since nothing returns here.
  if (typeof content === 'string' && !content.trim()) refuse(400, 'The message is empty');
  return {
    id,
    content,
    metadata: conversation.members.length
      ? { sender: { kind: 'user', ...personRecord(state, account.id) } }
      : {},
    additional_kwargs: chosenWith(state, account, body),
  };
}
