/*
 * Drives share sheets through a test client and checks both the sheet's state and what the service
 * has stored. Every test starts from reset data with a new client. Failures and delays are set up
 * with service.fail before the action they should meet. Many actions are deliberately not awaited,
 * because the tests are about what happens while requests are still running.
 */
import { BEN } from '@service/account/seededAccounts';
import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { seededFileId } from '@service/files/state';
import { until } from '@test/accountClient';
import { liveService } from '@test/liveService';
import { type ShareClient, startShareClient } from '@test/shareClient';
import type { ShareSheet } from './shareSheet';

const service = liveService();
let anna: ShareClient;
beforeEach(async () => {
  // The reset comes first, so that the client starts with the seeded data.
  await service.reset();
  anna = await startShareClient(service.origins().international);
});
afterEach(() => anna.leave());

const notes = { kind: 'file', resourceId: seededFileId(3) } as const;
/**
 * Also ends when loading has failed, so the tests check the result themselves.
 */
const loaded = (sheet: ShareSheet) => until(() => sheet.state.get().load !== 'loading');
/**
 * Asks the service instead of reading the record in the sheet. The id comes from the state because
 * a chat has its link's token only after loading.
 */
const savedAccess = async ({ subject, state }: ShareSheet) => {
  const { visibility, password, grants } = await anna.api.getShareAccess(
    subject.kind,
    state.get().resourceId,
  );
  return [visibility, password, grants?.length];
};
/**
 * With just a delay the write succeeds late; with a status it fails.
 */
const failWrite = (status?: number, delayMs?: number) =>
  service.fail({ path: '/share-access/*', method: 'PUT', status, delayMs });

async function openPublic(onClose = () => {}) {
  const sheet = anna.openSheet(notes, { onClose });
  await loaded(sheet);
  anna.chooseVisibility(sheet, 'link');
  // Choosing "link" alone saves nothing: the item stays private until makePublic runs.
  expect(await savedAccess(sheet)).toEqual(['private', null, 0]);
  await anna.makePublic(sheet, true);
  return sheet;
}

test('changes are saved in order even if one is slow and one fails, and closing waits for them', async () => {
  let isClosed = false;
  const sheet = await openPublic(() => {
    isClosed = true;
  });
  // The delay is meant for the first write, which removes the password, and the 500 for the
  // second, which pins the version. The third write, which makes the item private, goes through.
  await failWrite(undefined, 150);
  await failWrite(500);
  // Not awaited, so that the next changes and the close arrive while this write is still running.
  const removed = anna.togglePassword(sheet);
  anna.showVersion(sheet, '2');
  anna.chooseVisibility(sheet, 'private');
  const closing = anna.requestClose(sheet);
  // Checked before any await: the sheet is already closing, but onClose has to wait for the
  // writes.
  expect([isClosed, sheet.state.get().isClosing]).toEqual([false, true]);
  expect(await closing).toBe(true);
  await removed;
  expect(isClosed).toBe(true);
  expect(await savedAccess(sheet)).toEqual(['private', null, 0]);
  // The pin was the write that failed, so no version is pinned, yet the later change was still
  // saved.
  expect(sheet.state.get().record?.pinned_version).toBeNull();
});

test('closing saves a typed password; one that is too short keeps the sheet open once', async () => {
  const onClose = jest.fn();
  const sheet = await openPublic(onClose);
  // Three characters are one too few, so the close is refused and the error appears.
  anna.typePassword(sheet, 'abc');
  expect(await anna.requestClose(sheet)).toBe(false);
  expect(sheet.state.get().password.error).toBe('Password must be 4–32 characters');
  anna.typePassword(sheet, ' harbour ');
  expect(await anna.requestClose(sheet)).toBe(true);
  // The spaces around the typed password are trimmed before it is saved.
  expect(await savedAccess(sheet)).toEqual(['link', 'harbour', 0]);

  anna.typePassword(sheet, 'x');
  // The elements are awaited in order: the first close warns about the invalid draft, the second
  // goes ahead in spite of it.
  expect([await anna.requestClose(sheet), await anna.requestClose(sheet)]).toEqual([false, true]);
  // One call comes from the close after "harbour" and one from the second close after "x". The
  // refused closes add none.
  expect(onClose).toHaveBeenCalledTimes(2);
});

test('if switching off the password fails, the saved password is shown again', async () => {
  const sheet = await openPublic();
  const { password } = sheet.state.get().record ?? {};
  await failWrite(500);
  await anna.togglePassword(sheet);
  // switchOff empties the draft at first. After the failure it must hold the record's password
  // again and must not count as unsaved.
  expect(sheet.state.get().password).toMatchObject({ pendingSwitch: null, draft: password, dirty: false });
  expect(sheet.state.get().error).toBe("Couldn't save. Try again.");
});

test('a saved choice counts although the answer was lost', async () => {
  const sheet = await openPublic();
  await service.fail({ path: '/share-access/*', method: 'PUT', drop: 1 });
  anna.chooseVisibility(sheet, 'private');
  await until(() => sheet.state.get().record?.visibility === 'private');
  // The write reached the service, so the lost answer must not be shown as a failure.
  expect(sheet.state.get().error).toBe('');
});

test('returning to the app shows what another device has changed', async () => {
  const sheet = await openPublic();
  // Goes past the sheet, so the sheet can't know of the change until it reloads.
  await anna.api.putShareAccess('file', notes.resourceId, { visibility: 'private' });
  anna.setAppPhase('background');
  // The listener in startShareSheet reloads when the phase becomes "active".
  anna.setAppPhase('active');
  await until(() => sheet.state.get().record?.visibility === 'private');
});

test('closing doesn’t wait for changes from other devices to load', async () => {
  const sheet = await openPublic();
  // The reload would take 8 seconds and the race below ends after 4, so a close that waited for it
  // would give "late" instead of true.
  await service.fail({ path: '/share-access/*', method: 'GET', delayMs: 8000 });
  anna.setAppPhase('background');
  anna.setAppPhase('active');
  const late = new Promise((resolve) => setTimeout(resolve, 4000, 'late'));
  expect(await Promise.race([anna.requestClose(sheet), late])).toBe(true);
});

test('friends receive a shared reply, and lose access when it becomes private', async () => {
  const { messages } = await anna.api.getMessagesPage(SEEDED_CHATS.steps);
  const messageId = String(messages.at(-1)?.id);
  // The `messageId` limits the share to this one reply, and without members the sheet loads no
  // roster.
  const reply = { kind: 'chat', conversationId: SEEDED_CHATS.steps, messageId, withMembers: false } as const;
  const sheet = anna.openSheet(reply);
  await loaded(sheet);
  anna.chooseVisibility(sheet, 'users');
  await anna.shareWithPicked(sheet, [BEN]);
  expect(sheet.state.get()).toMatchObject({ picker: null, notice: 'Sent to 1 friend' });
  // A second account shows what the friend really gets, not just what the owner's sheet says.
  const ben = await startShareClient(service.origins().international, 'ben@example.com');
  expect((await ben.api.getSharedWithMe()).items).toHaveLength(1);
  anna.chooseVisibility(sheet, 'private');
  await until(() => sheet.state.get().record?.visibility === 'private');
  expect((await ben.api.getSharedWithMe()).items).toEqual([]);
  ben.leave();
});

test('a long title is cut, so that the copied text fits into a message', async () => {
  const { steps } = SEEDED_CHATS;
  // The title has 19 × 550 = 10,450 characters.
  await service.dev('rename', { conversation: steps, title: 'Minutes of the day '.repeat(550) });
  const sheet = anna.openSheet({ kind: 'chat', conversationId: steps, messageId: null, withMembers: false });
  await loaded(sheet);
  await anna.makePublic(sheet, true);
  await anna.copyLink(sheet);
  // "Minutes of " takes 11 characters, so 191 to 211 characters of the title may remain before the
  // ellipsis. The last line expects a password of six characters.
  expect(anna.copied()).toMatch(/^“Minutes of .{180,200}…”\nLink: http\S+\nPassword: \w{6}$/);
});

test('a link that was created after the sheet had closed is revoked', async () => {
  const { long } = SEEDED_CHATS;
  await service.fail({ path: '/conversations/*/share', method: 'POST', delayMs: 100 });
  const chat = { kind: 'chat', conversationId: long, messageId: null, withMembers: false } as const;
  const sheet = anna.openSheet(chat);
  // The spies come after the sheet has opened but still in time, because openChatShare first
  // awaits the search for an existing link.
  const create = jest.spyOn(anna.api, 'createConversationShare');
  const revoke = jest.spyOn(anna.api, 'revokeConversationShare');
  // Waits until the request has been made, not until it is answered. The delay keeps it open, so
  // that the sheet is left in between.
  await until(() => create.mock.calls.length);
  sheet.leave();
  await until(() => revoke.mock.calls.length);
  // Waits for the revocation itself to end; otherwise the check below could still find the link.
  await revoke.mock.results[0]?.value;
  expect(await anna.api.getConversationShare(long, null, 'conversation')).toBeNull();
});

test('making a chat private removes the members one by one, until a request fails', async () => {
  const { shared } = SEEDED_CHATS;
  const sheet = anna.openSheet({ kind: 'chat', conversationId: shared, messageId: null, withMembers: true });
  await loaded(sheet);
  const people = () => sheet.state.get().roster?.length ?? 0;
  const before = people();
  expect(before).toBeGreaterThan(0);
  // Meets the first attempt to remove a member; the second attempt further down goes through.
  await service.fail({ path: '/conversations/*/members/*', method: 'DELETE', status: 500 });
  anna.chooseVisibility(sheet, 'private');
  await until(() => sheet.state.get().error);
  // After the failure the roster is complete again and no pending removal hides anyone.
  expect([people(), sheet.state.get().memberChanges.size]).toEqual([before, 0]);
  anna.chooseVisibility(sheet, 'private');
  await until(() => people() === 0);
  anna.chooseVisibility(sheet, 'users');
  // With nobody left, sharing with friends counts as a first share again, and the picker starts
  // with BEN, who was removed before.
  expect(sheet.state.get().picker).toMatchObject({ for: 'members', isFirstShare: true, initialIds: [BEN] });
});

test('if making an item private fails, the sheet stays open once', async () => {
  const onClose = jest.fn();
  const sheet = await openPublic(onClose);
  await failWrite(500);
  anna.chooseVisibility(sheet, 'private');
  // The choice above wasn't awaited, so the close has to wait for its write and learn that it
  // failed.
  expect(await anna.requestClose(sheet)).toBe(false);
  expect(sheet.state.get().error).toBe("Couldn't save. Try again.");
  expect(onClose).not.toHaveBeenCalled();
  expect(await anna.requestClose(sheet)).toBe(true);
});

test('the sheet names the files that are shared with a reply, and opens without waiting for them', async () => {
  const conversationId = SEEDED_CHATS.samples;
  const { messages } = await anna.api.getMessagesPage(conversationId, 1, 200);
  // The content is searched as JSON text, so the test doesn't depend on where in the message the
  // file name stands.
  const withPicture = messages.find(({ content }) => JSON.stringify(content).includes('coast.jpg'));
  const messageId = String(withPicture?.id);
  // Delays the request that readFiles makes for the names, so that the record and the roster
  // arrive first.
  await service.fail({ path: '/share/conversation/*', delayMs: 500 });
  const sheet = anna.openSheet({ kind: 'chat', conversationId, messageId, withMembers: false });
  await loaded(sheet);
  // The sheet has finished loading while the names are still on their way.
  expect(sheet.state.get().fileNames).toEqual([]);
  await until(() => sheet.state.get().fileNames.length > 0);
  expect(sheet.state.get().fileNames).toContain('coast.jpg');
});
