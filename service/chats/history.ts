/*
 * Serves what has been said in chats: search, pages of messages, details of a single one, ratings
 * and acknowledgements. The routes for one chat open it through the access check. Messages are
 * then taken from the part the reader may see, so a hidden message can neither be listed nor
 * addressed by its id.
 */
import { Hono } from 'hono';
import { oneLine } from '@/lib/oneLine';
import { signedIn } from '../account/signedIn';
import type { Account } from '../account/state';
import { type ApiEnv, readBody, refuse } from '../core/http';
import { searchForm } from '../core/searchForm';
import type { Service } from '../core/service';
import { conversationOf, readableMessages } from './access';
import { listedMessages } from './messages';
import { searchChats } from './search';
import type { Conversation } from './state';

export function historyRoutes({ state }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.get('/conversations/search', (c) => {
    const account = signedIn(c);
    // Missing, zero or unreadable limits become 50, and larger ones stop at 200.
    const limit = Math.min(200, Number(c.req.query('limit')) || 50);
    return c.json(
      searchChats(state, account, {
        query: searchForm(oneLine(c.req.query('query') ?? '')),
        only: c.req.query('conversation_id'),
      }).slice(0, limit),
    );
  });

  routes.get('/conversations/:id/messages', (c) => {
    const { account, conversation } = conversationOf(state, c);
    const messages = readableMessages(conversation, account.id);
    // Zero or no number gives 20, -5 gives 1 and 500 gives 100.
    const limit = Math.min(100, Math.max(1, Number(c.req.query('limit')) || 20));
    const page = Math.max(1, Math.floor(Number(c.req.query('page')) || 1));
    // Pages count back from the newest message. With 45 messages and a limit of 20, page 1 is 25
    // to 45, page 2 is 5 to 25, and page 3 is 0 to 5 with `hasMore` false. Beyond that both ends
    // are 0 and the page is empty.
    const end = Math.max(0, messages.length - (page - 1) * limit);
    const start = Math.max(0, end - limit);
    return c.json({ messages: listedMessages(messages, [start, end], account.id), hasMore: start > 0 });
  });

  // Accepts either id. A message the reader may not see gives the same 404 as one that doesn't
  // exist.
  const findMessage = (conversation: Conversation, reader: Account, id: unknown) =>
    readableMessages(conversation, reader.id).find((one) => one.id === id || one.db_id === id) ??
    refuse(404, 'Message not found');

  routes.get('/conversations/:id/messages/:message/details', (c) => {
    const { account, conversation } = conversationOf(state, c);
    const message = findMessage(conversation, account, c.req.param('message'));
    return c.json({
      tool_results: message.tool_results ?? [],
      thinking_summary: message.additional_kwargs.thinking_summary ?? '',
    });
  });

  routes.post('/conversations/:id/messages/feedback', async (c) => {
    const { account, conversation } = conversationOf(state, c);
    const { message_id, rating } = await readBody(c);
    const message = findMessage(conversation, account, message_id);
    // The account's earlier rating is taken out first, so there is at most one per account. Any
    // value but "up" or "down" then simply withdraws it.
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
    const { account, conversation } = conversationOf(state, c);
    const { message_id, acknowledged } = await readBody(c);
    // The client may have sent the `db_id`; the message's own `id` is what gets stored, so both
    // spellings lead to one entry.
    const { id } = findMessage(conversation, account, message_id);
    // Removing before adding keeps repeated acknowledgements from piling up; the id moves to the
    // end instead.
    const others = (conversation.acknowledged ?? []).filter((one) => one !== id);
    conversation.acknowledged = acknowledged === true ? [...others, id] : others;
    return c.json({ message_ids: conversation.acknowledged });
  });

  return routes;
}
