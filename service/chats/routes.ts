/*
 * Joins the chat routes under one root and offers a second set of switches that change chats
 * directly in the service's state. The switches look up a conversation by the id in the body,
 * change it and answer with JSON. Renaming also sends the new title to the chat's audience.
 */
import { Hono } from 'hono';
import { type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { audienceOf } from './access';
import { conversationRoutes } from './conversations';
import { deleteConversations } from './deleteConversations';
import { historyRoutes } from './history';
import { memberRoutes } from './members';
import { writeLongChat } from './seeds/longChat';
import { threadRoutes } from './threads';

export const chatRoutes = (service: Service) =>
  new Hono<ApiEnv>()
    .route('/', threadRoutes(service))
    .route('/', historyRoutes(service))
    .route('/', memberRoutes(service))
    .route('/', conversationRoutes(service));

export function chatSwitches(service: Service) {
  const { state, feed } = service;
  const routes = new Hono<ApiEnv>();
  // An unknown id ends in a 404, so the handlers below use the result without a check.
  const find = (id: unknown) =>
    state.chats.conversations.find((one) => one.id === id) ?? refuse(404, 'Conversation not found');

  routes.post('/rename', async (c) => {
    const body = await readBody(c);
    const conversation = find(body.conversation);
    // An empty title falls back to a fixed one, so a rename never leaves the chat without a name.
    conversation.title = textOf(body.title) || 'Renamed elsewhere';
    conversation.titledByHand = true;
    feed.send(audienceOf(conversation), {
      type: 'conversation_title',
      conversation_id: conversation.id,
      title: conversation.title,
      manual: true,
    });
    return c.json({ success: true });
  });

  routes.post('/delete', async (c) => {
    // The object stays in hand after the deletion, so the answer can still list what its messages
    // contained.
    const conversation = find((await readBody(c)).conversation);
    deleteConversations(service, [conversation]);
    return c.json({ messages: conversation.messages.map(({ content }) => content) });
  });

  routes.post('/long-chat', async (c) => {
    const { messages } = await readBody(c);
    // A count that is missing, not numeric or 0 becomes 10,000.
    return c.json({ conversation: writeLongChat(state.chats, Number(messages) || 10_000) });
  });

  return routes;
}
