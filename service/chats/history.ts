import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { type ApiEnv, readBody, refuse } from '../core/http';
import type { Service } from '../core/service';
import { conversationOf, roleIn } from './access';
import { listedMessages, textOfContent } from './messages';
import type { Conversation, Message } from './state';

const EXCERPT_BEFORE = 30;
const EXCERPT_LENGTH = 120;

export function historyRoutes({ state }: Service) {
  const routes = new Hono<ApiEnv>();

  /** Plain words, wherever they stand. */
  const search = (conversation: Conversation, query: string) => {
    const hits: { message: Message | null; text: string; at: number }[] = [];
    const title = conversation.title.toLowerCase().indexOf(query);
    if (title >= 0) hits.push({ message: null, text: conversation.title, at: title });
    for (const message of conversation.messages.toReversed()) {
      const text = textOfContent(message.content);
      const at = text.toLowerCase().indexOf(query);
      if (at >= 0) hits.push({ message, text, at });
    }
    return hits;
  };

  routes.get('/conversations/search', (c) => {
    const account = signedIn(c);
    const query = (c.req.query('query') ?? '').trim().toLowerCase();
    const limit = Math.min(200, Number(c.req.query('limit')) || 50);
    const only = c.req.query('conversation_id');
    if (!query) return c.json([]);
    const found = state.chats.conversations
      .filter(
        (one) => roleIn(one, account.id) && one.incognitoAliveAt === undefined && (!only || one.id === only),
      )
      .sort((a, b) => b.lastAt.localeCompare(a.lastAt))
      .flatMap((conversation) => {
        const hits = search(conversation, query);
        return (only ? hits : hits.slice(0, 1)).map(({ message, text, at }) => {
          const start = Math.max(0, at - EXCERPT_BEFORE);
          const excerpt = text.slice(start, start + EXCERPT_LENGTH);
          return {
            id: conversation.id,
            kind: conversation.kind,
            title: conversation.title,
            created_at: conversation.createdAt,
            last_activity_time: conversation.lastAt,
            snippet: excerpt,
            excerpt,
            ranges: [[at - start, Math.min(at - start + query.length, excerpt.length)]],
            terms: [query],
            conversation_hits: hits.length,
            ...(message && {
              message_id: message.id,
              match_time: message.timestamp,
              is_user_message: message.is_user,
            }),
          };
        });
      });
    return c.json(found.slice(0, limit));
  });

  routes.get('/conversations/:id/messages', (c) => {
    const { account, conversation } = conversationOf(state, c);
    const member = conversation.members.find((one) => one.accountId === account.id);
    const messages =
      member?.history === 'new'
        ? conversation.messages.filter((one) => one.timestamp >= member.joinedAt)
        : conversation.messages;
    const limit = Math.min(100, Math.max(1, Number(c.req.query('limit')) || 20));
    const page = Math.max(1, Math.floor(Number(c.req.query('page')) || 1));
    const end = Math.max(0, messages.length - (page - 1) * limit);
    const start = Math.max(0, end - limit);
    return c.json({ messages: listedMessages(messages, [start, end], account.id), hasMore: start > 0 });
  });

  const findMessage = (conversation: Conversation, id: unknown) =>
    conversation.messages.find((one) => one.id === id || one.db_id === id) ??
    refuse(404, 'Message not found');

  routes.get('/conversations/:id/messages/:message/details', (c) => {
    const { conversation } = conversationOf(state, c);
    const message = findMessage(conversation, c.req.param('message'));
    return c.json({
      tool_results: message.tool_results ?? [],
      thinking_summary: message.additional_kwargs.thinking_summary ?? '',
    });
  });

  routes.post('/conversations/:id/messages/feedback', async (c) => {
    const { account, conversation } = conversationOf(state, c);
    const { message_id, rating } = await readBody(c);
    const message = findMessage(conversation, message_id);
    const others = (message.ratings ?? []).filter((one) => one.accountId !== account.id);
    const isRating = rating === 'up' || rating === 'down';
    message.ratings = isRating ? [...others, { accountId: account.id, rating }] : others;
    return c.json({ success: true });
  });

  routes.get('/bots/inbox/:id/acknowledgements', (c) => {
    const { conversation } = conversationOf(state, c);
    return c.json({ message_ids: conversation.acknowledged ?? [] });
  });

  routes.patch('/bots/inbox/:id/acknowledgements', async (c) => {
    const { conversation } = conversationOf(state, c);
    const { message_id, acknowledged } = await readBody(c);
    const { id } = findMessage(conversation, message_id);
    const others = (conversation.acknowledged ?? []).filter((one) => one !== id);
    conversation.acknowledged = acknowledged === true ? [...others, id] : others;
    return c.json({ message_ids: conversation.acknowledged });
  });

  return routes;
}
