import { until } from '@test/accountClient';
import { crashAfterSteps, hasCrashed, refuseWrites, startAgain } from '@test/device';
import { filesOnDisk, writeText } from '@test/platform/files/fileSystem';
import { keptPictures } from '@test/platform/pictures/pictureCache';
import { resetKeyValueStorage, storedTexts } from '@test/platform/storage/keyValueStorage';
import { resetSecureStorage, storedSecrets } from '@test/platform/storage/secureStorage';
import { notificationCentre } from '@test/platform/system/notifications';
import { recordingServer } from '@test/recordingServer';

let account: typeof import('./accountSession');
let session: typeof import('@/api/session/session').session;
let finishPurges: typeof import('./purgeAccountCaches').finishPurges;
let registerPush: () => Promise<unknown>;
const server = recordingServer();
const ana = { id: 'ana', name: 'Ana', email: 'ana@example.com' };

beforeAll(async () => {
  account = require('./accountSession');
  finishPurges = require('./purgeAccountCaches').finishPurges;
  session = require('@/api/session/session').session;
  registerPush =
    require('@/notifications/pushRegistration').requestNotificationPermissionAndRegisterPushToken;
  require('@/shell/connectAccount').connectAccount();
});

async function signInAs(user: object) {
  server.answer({ body: { user, access_token: 'access', refresh_token: 'refresh' } });
  return account.signIn(' ana@example.com ', 'secret 1 ');
}

const DOCUMENTS = 'file:///data/app/files/';
const FILES = [
  'duriv.rq-cache/index.json',
  'duriv-chat-cache/1.json',
  'duriv-media-cache/a.png',
  'duriv-outbox/1/a',
];
const PICKED_PHOTO = 'file:///data/app/cache/ImagePicker/a.jpg';
const ACCOUNT_TEXTS = {
  '@duriv/chat-activity/v1/ana': '{}',
  'duriv.update.resumeRoute': '{}',
  'duriv.auth.form': '{}',
  'duriv.auth.signupPhone': '{}',
};
const OUTBOX = { 'duriv:message-outbox:ana:1': '[]' };
const DEVICE_TEXTS = {
  'duriv.auth.via': 'email',
  'qel.apiOrigin.v1': 'http://localhost',
};

async function prepareDeviceOfAna() {
  resetKeyValueStorage({ ...ACCOUNT_TEXTS, ...OUTBOX, ...DEVICE_TEXTS });
  resetSecureStorage({ 'duriv.lang.pref': 'en', 'duriv.theme.pref': 'dark', 'duriv.onboarded': '1' });
  await signInAs(ana);
  resetKeyValueStorage({ ...ACCOUNT_TEXTS, ...OUTBOX, ...DEVICE_TEXTS });
  for (const file of [PICKED_PHOTO, ...FILES.map((name) => DOCUMENTS + name)])
    await writeText(file, 'private');
  keptPictures.add('https://example.com/of-ana.png');
  await registerPush();
  notificationCentre.scheduled.set('1', {
    title: 'To-do',
    body: '',
    data: {},
    at: new Date(),
    channelId: 'reminders',
  });
  notificationCentre.badge = 3;
  server.reset();
}

test('signing out leaves only what belongs to the device, even when the server is away', async () => {
  await prepareDeviceOfAna();
  const serverReceivedAll = new Promise<void>((resolve) => {
    server.answer((_, response) => {
      response.writeHead(503).end();
      if (server.received.length === 2) resolve();
    });
  });
  const done = account.signOut();
  expect(session.getUser()).toBeNull();
  await done;

  await until(() => !('duriv.push.leaving' in storedTexts()));
  expect(storedTexts()).toEqual(DEVICE_TEXTS);
  expect(Object.keys(storedSecrets()).sort()).toEqual([
    'duriv.lang.pref',
    'duriv.onboarded',
    'duriv.theme.pref',
  ]);
  expect(filesOnDisk()).toEqual({});
  expect(keptPictures.size).toBe(0);
  expect([notificationCentre.scheduled.size, notificationCentre.badge]).toEqual([0, 0]);
  await serverReceivedAll;
  expect([...server.received].sort()).toEqual([
    'POST /auth/logout {"refresh_token":"refresh","push_token":"push-token"}',
    'POST /push/unregister {"token":"push-token"}',
  ]);
});

test('the next start finishes a sign-out during which the app was ended', async () => {
  await prepareDeviceOfAna();
  server.answer({ status: 503 });
  crashAfterSteps(9);
  await account.signOut();
  expect(hasCrashed()).toBe(true);
  startAgain();
  expect(filesOnDisk()).not.toEqual({});

  await finishPurges();
  expect(filesOnDisk()).toEqual({});
  expect(storedTexts()).not.toHaveProperty('duriv:message-outbox:ana:1');
  expect(Object.keys(storedTexts()).join()).not.toMatch('purging');
});

test('an unfinished sign-out deletes nothing that is written after the next sign-in', async () => {
  await prepareDeviceOfAna();
  resetKeyValueStorage({ 'duriv.purging.messages': 'ana' });
  await signInAs(ana);
  resetKeyValueStorage({ ...storedTexts(), ...OUTBOX });
  await finishPurges();
  expect(storedTexts()).toMatchObject(OUTBOX);
});

test('an account that a password reset has signed in is used, even if it can’t be stored', async () => {
  await session.clear();
  refuseWrites(() => true);
  await session.setAuth(ana, 'access', 'refresh').catch(() => {});
  await account.refreshFromSession();
  refuseWrites(null);
  expect(session.getUserId()).toBe('ana');
});

test('when the server ends the session, only unsent messages stay', async () => {
  await prepareDeviceOfAna();
  const { pushToken } = notificationCentre;
  const tell = jest.fn();
  const stop = account.watchSessionEnd(tell);
  const { invalidateAuth } = require('@/api/request/tokens/tokenLifecycle');
  await invalidateAuth('refresh_rejected', 'refresh');
  require('@/api/request/tokens/tokenLifecycle').markAuthValid();
  await invalidateAuth('missing_refresh_token', null);
  await require('./purgeAccountCaches').purgeAccountCaches();
  stop();

  expect(tell.mock.calls).toEqual([['Your session expired. Please sign in again.']]);
  expect(storedTexts()).toMatchObject(OUTBOX);
  expect(Object.keys(filesOnDisk())).toEqual(
    ['ImagePicker', 'duriv-outbox'].map((folder) => expect.stringContaining(folder)),
  );
  expect(server.received).toEqual([]);
  await until(() => notificationCentre.pushToken !== pushToken);
});

test('a sign-out that is still deleting files keeps those of the next account', async () => {
  await signInAs(ana);
  const leaving = account.signOut();
  await signInAs({ id: 'ben' });
  await writeText(`${DOCUMENTS}duriv-chat-cache/2.json`, 'of Ben');
  await leaving;
  expect(Object.values(filesOnDisk())).toEqual(['of Ben']);
  expect(session.getUserId()).toBe('ben');
});

test('details and profiles are applied only to their own account', async () => {
  await signInAs(ana);
  const details = { phone: '+4512345678', has_password: true };
  await account.updateAccountDetails('ben', details);
  expect(session.getUser()).toEqual(ana);
  await account.updateAccountDetails('ana', details);
  expect(session.getUser()).toMatchObject({ id: 'ana', name: 'Ana', phone: '+4512345678' });
  expect(await account.applyProfile('ana', { id: 'ben', name: 'Ben' })).toBe(false);
  expect(await account.applyProfile('ana', { id: 'ana', name: 'Anna' })).toBe(true);
  expect(session.getUser()).toMatchObject({ name: 'Anna', phone: '+4512345678' });

  server.answer({ body: { success: true, user: { ...ana, name: 'Late' } } });
  const saving = account.setupProfile('ana', 'Late');
  await session.clear();
  await expect(saving).rejects.toThrow();
  expect(session.getUser()).toBeNull();
});

test('a saved profile is used, even if it can’t be stored on the device', async () => {
  await signInAs(ana);
  server.answer({ body: { success: true, user: { ...ana, name: 'Anna' } } });
  refuseWrites(() => true);
  const saving = account.setupProfile('ana', 'Anna').finally(() => refuseWrites(null));
  expect(await saving).toMatchObject({ id: 'ana', name: 'Anna' });
});
