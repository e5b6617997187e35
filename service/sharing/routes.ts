import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { conversationOf, requireOwner } from '../chats/access';
import type { Conversation } from '../chats/state';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import { typeOfName } from '../files/sendFile';
import { sendCard } from '../rooms/friends';
import { changeAccess, ownItem } from './access';
import { accessRecord, shareAddress, shareCard } from './records';
import { newChatShare, type Share, type SharedChat } from './state';

export function sharingRoutes(service: Service) {
  const { state } = service;
  const routes = new Hono<ApiEnv>();

  const isThere = (share: Share) =>
    share.kind === 'chat' || state.files.library.some((one) => one.id === share.fileId);

  routes.get('/share-access/shared-with-me', (c) => {
    const { id } = signedIn(c);
    const items = state.sharing.shares.flatMap((share) => {
      const grant = share.visibility !== 'private' && share.grants.find((one) => one.accountId === id);
      if (!grant) return [];
      return [
        {
          kind: share.kind,
          resource_id: share.kind === 'chat' ? share.token : share.fileId,
          title: share.title,
          mime_type: share.kind === 'file' ? typeOfName(share.title) : undefined,
          granted_at: grant.at,
          owner: { name: state.account.accounts.find((one) => one.id === share.ownerId)?.name },
          share_token: isThere(share) ? share.token : null,
        },
      ];
    });
    return c.json({ items: items.sort((a, b) => b.granted_at.localeCompare(a.granted_at)) });
  });

  routes.delete('/share-access/shared-with-me/:kind/:id', (c) => {
    const account = signedIn(c);
    const id = c.req.param('id');
    for (const share of state.sharing.shares) {
      if ((share.kind === 'chat' ? share.token : share.fileId) === id)
        share.grants = share.grants.filter((one) => one.accountId !== account.id);
    }
    return c.json({ success: true });
  });

  const itemOf = (c: ApiContext) => {
    const account = signedIn(c);
    return {
      account,
      item: ownItem(state, account, c.req.param('kind') ?? '', c.req.param('id') ?? ''),
    };
  };

  routes.get('/share-access/:kind/:id', (c) => c.json(accessRecord(service, itemOf(c).item)));

  routes.put('/share-access/:kind/:id', async (c) => {
    const { account, item } = itemOf(c);
    const added = changeAccess(state, account, item.access, await readBody(c));
    for (const friend of added) sendCard(service, account.id, friend, shareCard(service, item));
    return c.json({ ...accessRecord(service, item), new_grantee_ids: added });
  });

  const ownChat = (c: ApiContext) => {
    const { account, conversation } = conversationOf(state, c);
    requireOwner(conversation, account);
    return conversation;
  };

  function copyOf({ messages }: Conversation, messageId: string | null) {
    if (!messageId) return structuredClone(messages);
    const reply = messages.find((one) => one.id === messageId || one.db_id === messageId);
    return reply ? [structuredClone(reply)] : refuse(404, 'Message not found');
  }

  const chatShare = (test: (one: SharedChat) => boolean) =>
    state.sharing.shares.find((one): one is SharedChat => one.kind === 'chat' && test(one));

  const linkRecord = (share: SharedChat) => ({ token: share.token, url: shareAddress(service, share) });

  const linkTo = ({ id, ownerId }: Conversation, messageId: string | null) =>
    chatShare((one) => one.conversationId === id && one.ownerId === ownerId && one.messageId === messageId);

  routes.get('/conversations/:id/share', (c) => {
    const share = linkTo(ownChat(c), c.req.query('message_id') || null);
    return c.json(share ? linkRecord(share) : null);
  });

  routes.post('/conversations/:id/share', async (c) => {
    const conversation = ownChat(c);
    if (conversation.incognitoAliveAt) return refuse(409, { code: 'NOT_SHAREABLE' });
    const body = await readBody(c);
    const messageId = textOf(body.message_id) || null;
    const known = linkTo(conversation, messageId);
    if (known) return c.json(linkRecord(known));
    const share = newChatShare({
      conversationId: conversation.id,
      messageId,
      ownerId: conversation.ownerId,
      title: conversation.title,
      visibility: body.access === 'private' ? 'private' : 'link',
      messages: copyOf(conversation, messageId),
    });
    state.sharing.shares.push(share);
    return c.json(linkRecord(share));
  });

  const ownLink = (c: ApiContext) => {
    const conversation = ownChat(c);
    const share = chatShare(
      (one) => one.conversationId === conversation.id && one.token === c.req.param('token'),
    );
    return { conversation, share: share ?? refuse(404, { code: 'SHARE_NOT_FOUND' }) };
  };

  routes.delete('/conversations/:id/share/:token', (c) => {
    const { share } = ownLink(c);
    state.sharing.shares = state.sharing.shares.filter((one) => one !== share);
    return c.json({ success: true });
  });

  routes.post('/conversations/:id/share/:token/refresh', (c) => {
    const { conversation, share } = ownLink(c);
    share.messages = copyOf(conversation, share.messageId);
    share.title = conversation.title;
    share.takenAt = serverTime();
    return c.json({ snapshot_at: share.takenAt });
  });

  return routes;
}
