import { Hono } from 'hono';
import { OPERATOR } from '../account/seededAccounts';
import { signedIn } from '../account/signedIn';
import { textOfContent } from '../chats/messages';
import type { Conversation } from '../chats/state';
import { type ApiContext, type ApiEnv, readBody, refuse } from '../core/http';
import type { Service } from '../core/service';
import { dispositionOf, OPERATOR_FILES } from './files';
import { grantCredits, grantPlan, grantRecord } from './grants';
import { accountRecord, briefRecord, chatsOf } from './records';

const ROOT = '/payment/admin-usage';

export function operationRoutes({ state }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.get(`${ROOT}/capabilities`, (c) => c.json({ can_view_usage: signedIn(c).id === OPERATOR }));

  for (const path of [ROOT, `${ROOT}/*`]) {
    routes.use(path, (c, next) => (signedIn(c).id === OPERATOR ? next() : refuse(403, 'Operators only')));
  }

  const accountIn = (c: ApiContext) =>
    state.account.accounts.find((one) => one.id === c.req.query('user_id')) ??
    refuse(404, 'Account not found');
  const chatIn = (c: ApiContext): Conversation =>
    state.chats.conversations.find((one) => one.id === c.req.query('conversation_id')) ??
    refuse(404, 'Conversation not found');

  routes.get(ROOT, (c) =>
    c.json({ accounts: state.account.accounts.map((one) => accountRecord(state, one)) }),
  );
  routes.get(`${ROOT}/user`, (c) => {
    const account = accountIn(c);
    const chats = chatsOf(state, account.id).map(({ id, title, messages }) => ({
      id,
      title,
      messages: messages.length,
    }));
    return c.json({ ...accountRecord(state, account), conversations: chats });
  });
  routes.get(`${ROOT}/user/brief`, (c) => c.json(briefRecord(state, accountIn(c))));

  const writtenChat = ({ id, title, messages }: Conversation) => ({
    id,
    title,
    messages: messages.map((one) => ({ is_user: one.is_user, text: textOfContent(one.content) })),
  });
  routes.get(`${ROOT}/thread`, (c) => c.json(writtenChat(chatIn(c))));
  routes.get(`${ROOT}/thread/resource`, (c) => {
    const { id, name, mime } =
      OPERATOR_FILES.find((one) => one.id === c.req.query('id')) ?? refuse(404, 'File not found');
    return c.json({ id, name, mime });
  });
  routes.get(`${ROOT}/thread/files`, (c) => {
    chatIn(c);
    return c.json({ files: OPERATOR_FILES.map(({ id, kind, name, mime }) => ({ id, kind, name, mime })) });
  });
  routes.get(`${ROOT}/thread/files/:kind/:id`, async (c) => {
    chatIn(c);
    const { kind, id } = c.req.param();
    const file =
      OPERATOR_FILES.find((one) => one.id === id && one.kind === kind) ?? refuse(404, 'File not found');
    c.header('Content-Type', file.mime);
    c.header('Content-Disposition', dispositionOf(file.name));
    return c.body(Buffer.from(await file.content()));
  });
  routes.get(`${ROOT}/thread/export`, (c) => {
    const chat = writtenChat(chatIn(c));
    const isJson = c.req.query('format') === 'json';
    c.header('Content-Type', isJson ? 'application/json' : 'text/markdown');
    c.header('Content-Disposition', dispositionOf(`${chat.title || 'chat'}.${isJson ? 'json' : 'md'}`));
    const lines = chat.messages.map((one) => `**${one.is_user ? 'User' : 'Assistant'}**: ${one.text}`);
    return c.body(isJson ? JSON.stringify(chat) : lines.join('\n\n'));
  });
  routes.get(`${ROOT}/servers`, (c) => c.json({ servers: [{ name: 'local', load: 0.2 }] }));

  routes.get(`${ROOT}/grants`, (c) => c.json({ grants: state.operations.grants.map(grantRecord) }));
  routes.post(`${ROOT}/grants`, async (c) => c.json(grantRecord(grantCredits(state, await readBody(c)))));
  routes.post(`${ROOT}/memberships`, async (c) => c.json(grantRecord(grantPlan(state, await readBody(c)))));

  return routes;
}
