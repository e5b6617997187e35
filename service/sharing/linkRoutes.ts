/*
 * Serves shared chats and files to whoever holds the link. A request first resolves its token to a
 * share of the right kind, then passes the admission check, and only then gets content. Where a
 * password is set, the unlock routes exchange it for a key that later requests send in a header.
 * Refusals are relied on to end the request, so code after a check runs only for admitted
 * visitors.
 */
import { Hono } from 'hono';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf } from '../core/http';
import { createPasswordTries } from '../core/passwordTries';
import type { Service } from '../core/service';
import { MINUTE } from '../core/time';
import { typeOfName } from '../files/sendFile';
import { sendForm } from '../files/sendForm';
import { isPasswordActive, newUnlock } from './access';
import { SEEDED_LINKS } from './seededLinks';
import { fileOfShare, sharedMessages } from './sharedMessages';
import type { Share, SharedChat, SharedFile } from './state';

const LOCKED_MS = 5 * MINUTE;

const gone = () => refuse(404, { code: 'SHARE_NOT_FOUND' });

/**
 * The order matters: the owner always gets in, and a private share is closed to everybody else,
 * even to those with a grant. Grants are looked at before the rule for users, which otherwise
 * admits nobody.
 */
function admit(c: ApiContext, share: Share) {
  const { account } = c.var;
  if (account?.id === share.ownerId) return;
  if (share.visibility === 'private') refuse(403, { code: 'SHARE_PRIVATE' });
  // Chosen friends need no password.
  if (account && share.grants.some((one) => one.accountId === account.id)) return;
  // 401 asks a visitor without an account to sign in; for one who is signed in that wouldn't help,
  // hence 403.
  if (share.visibility === 'users')
    refuse(account ? 403 : 401, { code: account ? 'SHARE_FORBIDDEN' : 'SHARE_LOGIN_REQUIRED' });
  // Without an active password the link is enough. Otherwise the header must carry a key that is
  // still in the share's list.
  const isOpen = !isPasswordActive(share) || share.unlocks.includes(c.req.header('X-Share-Unlock') ?? '');
  if (!isOpen) refuse(403, { code: 'SHARE_PASSWORD_REQUIRED', title: share.title });
}

export function linkRoutes({ state, files }: Service) {
  const routes = new Hono<ApiEnv>();
  const tries = createPasswordTries<Share>(LOCKED_MS);
  const expired = new Set<string>();

  /** Every other request to these links reports an expired sign-in, for tests. */
  function expireOnce(token: string) {
    const isSuch = [SEEDED_LINKS.chat, SEEDED_LINKS.file].some((links) => links.expiredSignIn === token);
    // The first request adds the token and is refused, the second deletes it and passes, the third
    // is refused again.
    if (!isSuch || expired.delete(token)) return;
    expired.add(token);
    refuse(401, { code: 'AUTH_EXPIRED' });
  }

  function shareOf(c: ApiContext): Share {
    const token = c.req.param('token');
    return state.sharing.shares.find((one) => one.token === token) ?? gone();
  }
  const chatOf = (c: ApiContext): SharedChat => {
    const share = shareOf(c);
    return share.kind === 'chat' ? share : gone();
  };
  const fileOf = (c: ApiContext): SharedFile => {
    const share = shareOf(c);
    // A share with items is a folder and stands on its own; a single file must still be in the
    // library, so deleting it also ends its link.
    const isThere =
      share.kind === 'file' && (share.items || state.files.library.some(({ id }) => id === share.fileId));
    return isThere ? share : gone();
  };

  async function unlock(c: ApiContext, share: Share) {
    const password = textOf((await readBody(c)).password);
    const refuseLocked = (wait: number) =>
      wait > 0 && refuse(429, { code: 'SHARE_PASSWORD_LOCKED', retry_after: wait });
    // Asked before the password is compared, so during the wait even the right one is refused.
    refuseLocked(tries.waitOf(share));
    // A share without an active password accepts whatever is sent and still hands out a key.
    if (isPasswordActive(share) && password !== share.password) {
      // If this wrong try starts a wait, the answer is 429 with the time left; otherwise it is the
      // plain 403 below.
      refuseLocked(tries.noteWrong(share));
      refuse(403, { code: 'SHARE_PASSWORD_WRONG' });
    }
    // A right password clears the count of wrong ones.
    tries.forget(share);
    return c.json({ unlock: newUnlock(share) });
  }

  routes.get('/share/conversation/:token', (c) => {
    const share = chatOf(c);
    expireOnce(share.token);
    admit(c, share);
    return c.json({ title: share.title, snapshot_at: share.takenAt, messages: sharedMessages(share) });
  });
  routes.post('/share/conversation/:token/unlock', (c) => unlock(c, chatOf(c)));
  routes.get('/share/conversation/:token/files/:id', (c) => {
    const share = chatOf(c);
    // Checked again for each file, since the files have addresses of their own and could be
    // requested without the chat.
    admit(c, share);
    const file = fileOfShare(share, c.req.param('id')) ?? refuse(404, 'File not found');
    return sendForm(c, files.chatFile(share.conversationId, file.path), file.name);
  });

  routes.get('/knowledge-base/shared/:token', (c) => {
    const share = fileOf(c);
    expireOnce(share.token);
    admit(c, share);
    const { title: name, items } = share;
    // For a folder the answer lists its items; a single file gets a type derived from its name
    // instead.
    if (items) return c.json({ name, type: 'folder', count: items.length, items });
    return c.json({ name, type: 'file', mime_type: typeOfName(name) });
  });
  routes.post('/knowledge-base/shared/:token/unlock', (c) => unlock(c, fileOf(c)));
  for (const way of ['download', 'preview'])
    routes.get(`/knowledge-base/shared/:token/${way}`, (c) => {
      const share = fileOf(c);
      admit(c, share);
      const file = state.files.library.find(({ id }) => id === share.fileId) ?? gone();
      // A pinned version of '3' gives 3. Null becomes 0 and falls through to the latest revision,
      // or to 1 if there are no revisions.
      const version = Number(share.pinnedVersion) || (file.revisions.at(-1)?.version ?? 1);
      return sendForm(c, files.revisionPath(file, version), file.name);
    });

  return routes;
}
