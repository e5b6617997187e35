/*
 * Runs the share viewer against a local service with seeded links, and checks what a reader sees
 * before and after passwords, sign-ins and changes by the owner. Most tests open a link with
 * openAs, act on the viewer it returns, and then read its state or the error. The service is reset
 * before each test, because several of them change passwords or use up tries.
 */
import { SEEDED_LINKS } from '@service/sharing/seededLinks';
import { startClient } from '@test/accountClient';
import { liveService } from '@test/liveService';
import { restartApp } from '@test/restartApp';
import type { ShareAccessPatch, SharedConversation } from '@/api/endpoints/people/sharing';
import type { ShareViewer } from './shareViewer';

const service = liveService();
beforeEach(() => service.reset());

const links = SEEDED_LINKS.chat;
const origin = () => service.origins().international;

/**
 * With null the app is only restarted, so the reader is signed out.
 */
async function openAs(account: string | null, token: string): Promise<ShareViewer<SharedConversation>> {
  if (account) await startClient(origin(), account, { follows: false });
  else restartApp();
  return viewerOf(token);
}
async function viewerOf(token: string): Promise<ShareViewer<SharedConversation>> {
  // Required here and not imported at the top, so that the modules are looked up after the app was
  // restarted or the client started. The import above is for types only.
  const { createShareViewer }: typeof import('./shareViewer') = require('./shareViewer');
  const { sharedChatRequests }: typeof import('./sharedChat') = require('./sharedChat');
  const viewer = createShareViewer(token, sharedChatRequests);
  // A refusal doesn't make load() reject; it ends up in the view, where shownState reads it.
  await viewer.load();
  return viewer;
}

/**
 * Puts both outcomes into one word: the kind of the gate if refused, otherwise the status itself.
 */
const shownState = ({ view }: ShareViewer<SharedConversation>) => {
  const now = view.get();
  return now.status === 'refused' ? now.gate.kind : now.status;
};

// Each row has the link, then the state signed out and signed in. The friends link changes its
// reason: a stranger is asked to sign in, while a signed-in user who isn't a friend has no access.
test.each([
  ['open', 'shown', 'shown'],
  ['password', 'password', 'password'],
  ['friends', 'friendsOnly', 'noAccess'],
  ['private', 'ownerOnly', 'ownerOnly'],
  ['removed', 'gone', 'gone'],
  ['expiredSignIn', 'shown', 'shown'],
] as const)('the link "%s", signed out and signed in', async (name, signedOut, signedIn) => {
  expect(shownState(await openAs(null, links[name]))).toBe(signedOut);
  expect(shownState(await openAs('anna@example.com', links[name]))).toBe(signedIn);
});

test.each([
  ['open1234', 'shown'],
  ['an old one', 'password'],
])('a link from a message with the password "%s"', async (password, expected) => {
  restartApp();
  const { rememberLinkPassword }: typeof import('@/render/links/linkPasswords') =
    require('@/render/links/linkPasswords');
  // Must come before the viewer is created and loaded, since load() is what tries the remembered
  // password. An outdated one just leads to the password gate.
  rememberLinkPassword(`${origin()}/web/s/${links.password}`, password);
  expect(shownState(await viewerOf(links.password))).toBe(expected);
});

/** Changes the access on the owner's device, while the reader's device stays signed in. */
async function changeAccess(change: ShareAccessPatch) {
  // Plain fetch instead of the app's client, so the reader's own session isn't replaced by the
  // owner's.
  const signIn = await fetch(`${origin()}/api/login-with-password`, {
    method: 'POST',
    body: JSON.stringify({ account: 'ben@example.com', password: 'password1' }),
  });
  const { access_token } = await signIn.json();
  const answer = await fetch(`${origin()}/api/share-access/chat/${links.password}`, {
    method: 'PUT',
    headers: { Authorization: `Bearer ${access_token}` },
    body: JSON.stringify(change),
  });
  // Without this check, a change that failed would only show up later, as a puzzling state of the
  // viewer.
  expect(answer.status).toBe(200);
}

/**
 * Needs an unlocked viewer: the id is read from the first attachment of the first message, which
 * is there only while the chat is shown.
 */
function pictureOf(viewer: ShareViewer<SharedConversation>) {
  const view = viewer.view.get();
  const id = view.status === 'shown' ? view.item.messages?.[0]?.attachments?.[0]?.id : '';
  return { address: `${origin()}/api/share/conversation/${links.password}/files/${id}`, name: 'garden.jpg' };
}

test('a password opens the chat and its files until the owner changes it', async () => {
  const viewer = await openAs(null, links.password);
  await expect(viewer.unlockWith('wrong')).rejects.toMatchObject({ code: 'SHARE_PASSWORD_WRONG' });
  expect(shownState(viewer)).toBe('password');
  await viewer.unlockWith('open1234');
  const picture = pictureOf(viewer);
  const copy = await viewer.downloadOnce('picture', picture);

  await changeAccess({ password: 'another one' });
  // The refusal is caught as a value, because showRefusal needs it. The same key was downloaded
  // before, so this also checks that the earlier copy isn't handed out after the password changed.
  const refused = await viewer.downloadOnce('picture', picture).catch((failure: unknown) => failure);
  // The order counts: showRefusal runs first and moves the viewer back to the password gate, which
  // shownState then reads.
  expect([viewer.showRefusal(refused), shownState(viewer)]).toEqual([true, 'password']);

  await viewer.unlockWith('another one');
  expect(await viewer.downloadOnce('picture', picture)).not.toBe(copy);
  await changeAccess({ visibility: 'private' });
  // The viewer doesn't learn of the change by itself; loading again does that.
  await viewer.load();
  expect(shownState(viewer)).toBe('ownerOnly');
});

test('videos of a locked chat load after it was unlocked, and none from other sites', async () => {
  const viewer = await openAs(null, links.password);
  await viewer.unlockWith('open1234');
  const { createSharedChat }: typeof import('./sharedChat') = require('./sharedChat');
  const chat = createSharedChat({ viewer, isInFront: () => true }, () => ({
    showFile() {},
    showFailure() {},
  }));
  const { address } = pictureOf(viewer);
  // The address names another site but has the path of a file in this share. The result must point
  // to the share's own server, without the query.
  const video = chat.videoSourceOf(`https://elsewhere.example${new URL(address).pathname}?kind=video`);
  expect(video?.uri).toBe(address);
  expect((await fetch(address, { headers: video?.headers })).status).toBe(200);
  // The same address without the headers is refused, which proves that the unlocking is carried by
  // them.
  expect((await fetch(address)).status).toBe(403);
  expect(chat.videoSourceOf('https://elsewhere.example/clip.mp4')).toBeNull();
});

test('a download is repeated if the sign-in has expired', async () => {
  const viewer = await openAs('anna@example.com', links.password);
  await viewer.unlockWith('open1234');
  // Fails just once, so the download succeeds only if it is repeated.
  await service.fail({ path: '/share/conversation/*/files/*', status: 401, times: 1 });
  expect(await viewer.download(pictureOf(viewer))).toMatch(/garden\.jpg$/);
});

test('after five wrong passwords the reader has to wait', async () => {
  const viewer = await openAs(null, links.password);
  // Functions and not promises, so that no try starts before the one ahead of it has ended.
  const tries = Array.from(
    { length: 5 },
    () => () => viewer.unlockWith('wrong').catch((failure: unknown) => failure),
  );
  let last: unknown;
  for (const next of tries) last = await next();
  // Only the last answer is checked: the fifth wrong password is the one that locks.
  expect(last).toMatchObject({ code: 'SHARE_PASSWORD_LOCKED', retryAfter: 300 });
});

test('tokens are only sent to addresses of the share, and a refused download leaves no file', async () => {
  const viewer = await openAs('anna@example.com', links.password);
  await viewer.unlockWith('open1234');
  const { address } = pictureOf(viewer);
  // Three ways to leave the share: another site, another share on the same server, and a path that
  // climbs out with "..".
  for (const other of [
    'https://elsewhere.example/x.jpg',
    `${origin()}/api/share/conversation/${links.open}/files/x`,
    address.replace('/files/', '/../'),
  ])
    await expect(viewer.download({ address: other, name: 'x' })).rejects.toThrow('Not a part of this share');

  // The added 0 makes an id that doesn't exist, while the address still belongs to the share. The
  // request is therefore sent and answered with 404.
  const refused = viewer.download({ address: `${address}0`, name: 'refused.jpg' });
  await expect(refused).rejects.toMatchObject({ status: 404 });
  const { cacheFolder, listFolder }: typeof import('@/platform/files/fileSystem') =
    require('@/platform/files/fileSystem');
  const leftFiles = await listFolder(`${cacheFolder}shared-view/`);
  // Compared by the end of the name, as the stored name may have something in front of it.
  expect(leftFiles.filter((name) => name.endsWith('refused.jpg'))).toEqual([]);
});
