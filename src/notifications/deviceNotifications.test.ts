/*
 * Tests push registration, local reminders, the app badge and the permission dialog together,
 * since they depend on one another. The app's modules run against a simulated notification centre
 * and a recording server, so the tests compare what the device would show with what the server
 * received. The modules keep state between tests, which is why the setup before each test resets
 * the registration, the reminders and the centre before it signs in "ana".
 */
import { setAppPhase } from '@test/platform/system/appState';
import { notificationCentre, resetNotificationCentre } from '@test/platform/system/notifications';
import { recordingServer } from '@test/recordingServer';
import { restartApp } from '@test/restartApp';

type Modules = typeof import('./pushRegistration') &
  typeof import('./localReminders') &
  typeof import('./appBadge') &
  typeof import('./notificationPermission') &
  typeof import('@/api/session/session');

const server = recordingServer();
let app: Modules;

beforeAll(async () => {
  app = {
    ...require('./pushRegistration'),
    ...require('./localReminders'),
    ...require('./appBadge'),
    ...require('./notificationPermission'),
    ...require('@/api/session/session'),
  };
});

const signIn = (id: string) => app.session.setAuth({ id }, `access-${id}`, `refresh-${id}`);
beforeEach(async () => {
  app.resetPushRegistrationState();
  await app.clearAllReminderNotifications();
  resetNotificationCentre();
  setAppPhase('active');
  await signIn('ana');
});

const MINUTE = 60_000;
/**
 * Negative minutes give a time in the past.
 */
const inMinutes = (minutes: number) => new Date(Date.now() + minutes * MINUTE).toISOString();
const scheduledTexts = () => [...notificationCentre.scheduled.values()].map(({ body }) => body);

/**
 * Holds back the answer to the next request, while the one after it is answered normally.
 * `arrived` resolves once the request has reached the server, so a test can act while the app is
 * still waiting.
 */
function delayNextResponse() {
  let release = () => {};
  const arrived = new Promise<void>((resolve) => {
    server.answer(
      (_, response) => {
        release = () => response.end('{}');
        resolve();
      },
      { body: {} },
    );
  });
  // The wrapper looks up `release` when called, because the real function is assigned only once
  // the request arrives.
  return { arrived, release: () => release() };
}

test('signing in and reminders share one permission dialog', async () => {
  notificationCentre.permission = 'askable';
  const registered = app.requestNotificationPermissionAndRegisterPushToken();
  // Both calls start before the dialog is answered, so they have to share its result. The server
  // must also see a single registration.
  await Promise.all([registered, app.syncReminderNotifications([])]);

  expect(await registered).toBe(true);
  expect(notificationCentre.timesAsked).toBe(1);
  expect(server.received).toEqual(['POST /push/register {"token":"push-token","platform":"android"}']);
});

test('no permission dialog appears in the background', async () => {
  notificationCentre.permission = 'askable';
  setAppPhase('background');
  expect(await app.ensureNotificationPermission()).toBe(false);
  expect(notificationCentre.timesAsked).toBe(0);
});

test('who has closed the permission dialog with Back is asked once more, at the next start', async () => {
  const timesAsked: number[] = [];
  // The first start asks and is refused. The second and third both begin with "denied", yet only
  // the second asks, so the difference has to come from what the app remembers across restarts.
  for (const permission of ['askable', 'denied', 'denied'] as const) {
    restartApp();
    const { ensureNotificationPermission }: typeof import('./notificationPermission') =
      require('./notificationPermission');
    const { notificationCentre: centre }: typeof import('@test/platform/system/notifications') =
      require('@test/platform/system/notifications');
    Object.assign(centre, { permission, answer: 'denied' });
    // The second call within the same start must not ask again.
    for (let calls = 0; calls < 2; calls += 1) expect(await ensureNotificationPermission()).toBe(false);
    timesAsked.push(centre.timesAsked);
  }
  expect(timesAsked).toEqual([1, 1, 0]);
});

test("a registration without a dialog doesn't replace one that may ask", async () => {
  notificationCentre.permission = 'askable';
  // The silent registration starts first. If the second call merely joined it, no dialog would
  // appear and the result would be false.
  const [, asked] = await Promise.all([
    app.registerForPushToken(),
    app.requestNotificationPermissionAndRegisterPushToken(),
  ]);
  expect(asked).toBe(true);
});

test('a device that is registering at sign-out is unregistered afterwards', async () => {
  const delayed = delayNextResponse();
  const registered = app.requestNotificationPermissionAndRegisterPushToken();
  await delayed.arrived;
  // Ana's registration is still unanswered here. Her sign-out and Ben's registration have to wait
  // for it, or the server could end up with the wrong account for this device.
  const unregistering = app.unregisterForPushToken();
  await signIn('ben');
  const next = app.requestNotificationPermissionAndRegisterPushToken();
  delayed.release();

  // The request itself succeeds, but the account has changed in the meantime, so this registration
  // doesn't count.
  expect(await registered).toBe(false);
  await unregistering;
  expect(await next).toBe(true);
  expect(server.received.map((call) => call.split(' ')[1])).toEqual([
    '/push/register',
    '/push/unregister',
    '/push/register',
  ]);
  expect(app.isPushRegisteredFor('ana')).toBe(false);
  expect(app.isPushRegisteredFor('ben')).toBe(true);
});

test('after an offline sign-out, the old push token is dropped once the network is back', async () => {
  await app.requestNotificationPermissionAndRegisterPushToken();
  // The connection breaks during the sign-out, and the centre is offline too, so neither the
  // server nor the device can let go of the token yet.
  server.answer((_, response) => void response.destroy());
  notificationCentre.isOffline = true;
  await app.unregisterForPushToken();
  await signIn('ben');
  expect(await app.requestNotificationPermissionAndRegisterPushToken()).toBe(false);

  notificationCentre.isOffline = false;
  server.reset();
  expect(await app.requestNotificationPermissionAndRegisterPushToken()).toBe(true);
  // Exactly one request arrives, with a different token. The quotation marks belong to the
  // pattern, so a new token that merely begins with the old text would pass.
  expect(server.received).toEqual([expect.not.stringContaining('"push-token"')]);
});

test("a sign-out drops the push token even if this run didn't register it", async () => {
  await app.unregisterForPushToken();
  expect(notificationCentre.pushToken).not.toBe('push-token');
});

test('after a failed registration, the token is kept and registering can be retried', async () => {
  // The first request fails and the second succeeds.
  server.answer({ status: 500 }, { body: {} });
  expect(await app.requestNotificationPermissionAndRegisterPushToken()).toBe(false);
  expect(app.currentPushToken()).toBe('push-token');
  expect(await app.requestNotificationPermissionAndRegisterPushToken()).toBe(true);
});

/**
 * One to-do is overdue, one has no title and one has no time. The two that can be scheduled are
 * listed out of order, so the expected texts also show the sorting by time and the replacement for
 * an empty title.
 */
const TODOS = [
  { id: 'late', title: 'Past', due_at: inMinutes(-5) },
  { id: 'second', title: '', due_at: inMinutes(20) },
  { id: 'first', title: 'Call Ben', due_at: inMinutes(10) },
  { id: 'some day', title: 'No time' },
];

test('the device schedules reminders of to-dos only if it gets no push messages', async () => {
  notificationCentre.pushToken = null;
  await app.syncReminderNotifications(TODOS);
  expect(scheduledTexts()).toEqual(['Call Ben', 'You have a reminder due']);

  // Once push messages are possible, the next sync must also remove the reminders scheduled
  // before.
  notificationCentre.pushToken = 'push-token';
  await app.syncReminderNotifications(TODOS);
  expect(scheduledTexts()).toEqual([]);
});

test('while a registration takes long, the device schedules the reminders itself', async () => {
  // The functions left real let the server's answers and pending promises proceed while the timers
  // stand still.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });
  const registration = delayNextResponse();
  void app.syncReminderNotifications(TODOS);
  await registration.arrived;
  // After these two seconds the app must have stopped waiting for the registration. Its late
  // success then removes the local reminders again.
  jest.advanceTimersByTime(2000);
  jest.useRealTimers();
  await new Promise(setImmediate);
  const meanwhile = scheduledTexts();

  registration.release();
  await app.registerForPushToken();
  await new Promise(setImmediate);
  expect([meanwhile, scheduledTexts()]).toEqual([['Call Ben', 'You have a reminder due'], []]);
});

test('the device always schedules events of the own calendar, from the latest list', async () => {
  const event = { title: 'Lunch', start_at: inMinutes(5), external_provider: 'duriv' };
  // Not awaited, so the next call overtakes it and "Old" must not remain. Of the newer list only
  // event 2 stays, as event 3 is deleted and event 4 belongs to another provider.
  const old = app.syncCalendarNotifications([{ ...event, id: 1, title: 'Old' }]);
  await app.syncCalendarNotifications([
    { ...event, id: 2 },
    { ...event, id: 3, deleted_at: inMinutes(-1) },
    { ...event, id: 4, external_provider: 'other' },
  ]);
  await old;
  const [lunch, ...more] = notificationCentre.scheduled.values();
  expect(lunch).toMatchObject({ body: 'Lunch', data: { route: '/(tabs)/mine?tab=chat&tabNonce=event-2' } });
  expect(more).toEqual([]);
});

test('a sign-out while reminders are being scheduled leaves none', async () => {
  notificationCentre.pushToken = null;
  // All 40 are due in the future, from 1 to 40 minutes ahead, but no more than 30 get scheduled.
  const many = Array.from({ length: 40 }, (_, id) => ({ id, title: `${id}`, due_at: inMinutes(id + 1) }));
  await app.syncReminderNotifications(many);
  expect(scheduledTexts()).toHaveLength(30);

  const update = app.syncReminderNotifications(many);
  // Starts while the update is still running, which must not add reminders after the clearing.
  await app.clearAllReminderNotifications();
  await update;
  expect(scheduledTexts()).toEqual([]);
});

test('the app badge counts only messages of the signed-in account', async () => {
  // The second call replaces the first, and 3.7 is rounded down to 3. The call for "ben" is
  // dropped before it counts as an update, so it doesn't cancel the one before it.
  await Promise.all([app.setAppBadgeCount(5), app.setAppBadgeCount(3.7), app.setAppBadgeCount(9, 'ben')]);
  expect(notificationCentre.badge).toBe(3);
  await app.setAppBadgeCount(Number.NaN);
  expect(notificationCentre.badge).toBe(0);
});

test('when nothing is unread, only notifications of messages are dismissed', async () => {
  // The empty object still counts as data that isn't a message, so it stays, unlike a notification
  // whose data is null.
  const others = [{ type: 'calendar_event', eventId: '1' }, { type: 'app_build', appId: '2' }, {}];
  notificationCentre.delivered = [{ type: 'ai_reply' }, { route: '/rooms/7' }, ...others];
  await app.setAppBadgeCount(1);
  expect(notificationCentre.delivered).toHaveLength(5);
  await app.setAppBadgeCount(0);
  expect(notificationCentre.delivered).toEqual(others);
});

test('a notification without data, perhaps a reminder, stays until unread messages were read', async () => {
  notificationCentre.delivered = [null];
  // The count before this was 0, so nothing was read and the notification stays. Later the count
  // falls from 2 to 0, which means messages were read, and it goes.
  await app.setAppBadgeCount(0);
  await app.setAppBadgeCount(2);
  expect(notificationCentre.delivered).toEqual([null]);
  await app.setAppBadgeCount(0);
  expect(notificationCentre.delivered).toEqual([]);
});

test('after a refusal, no other part of the app asks again', async () => {
  // The answer leaves the permission "askable", so the system would allow another dialog. Only the
  // app's own memory of the refusal keeps the count at 1.
  Object.assign(notificationCentre, { permission: 'askable', answer: 'askable' });
  await app.requestNotificationPermissionAndRegisterPushToken();
  await app.syncReminderNotifications([]);
  await app.syncCalendarNotifications([]);
  expect(notificationCentre.timesAsked).toBe(1);
});
