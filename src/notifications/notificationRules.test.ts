/*
 * Checks which notifications appear while the app is open and which page a tap on one leads to.
 * Before each case, Ana is signed in, the app is in front, and both chat 5 and room 7 are
 * registered as visible, so each row states just the data that differs.
 */
import { setAppPhase } from '@test/platform/system/appState';
import { session } from '@/api/session/session';
import { setNotificationView } from '@/navigation/visibleConversations';
import { handleNotification, pushRoute } from './notificationRules';

const reply = { type: 'ai_reply', conversationId: '5', ownerId: 'ana' };
const room = { route: '/rooms/7/files?msg=1' };

beforeEach(async () => {
  await session.setAuth({ id: 'ana' }, 'access', 'refresh');
  setAppPhase('active');
  setNotificationView('chat', 'ana', '5', true);
  setNotificationView('room', 'ana', 'room:7', true);
});

// Room 70 against the visible room 7 makes sure that whole ids are compared, not their beginnings.
test.each([
  ['about the chat on screen', reply, false],
  ['about another chat', { ...reply, conversationId: '6' }, true],
  ['about the room on screen', room, false],
  ['about another room', { route: '/rooms/70' }, true],
  ['of another account', { ...reply, conversationId: '6', ownerId: 'ben' }, false],
  ['about a finished app, which the app tells itself', { type: 'app_build' }, false],
  ['without anything', undefined, true],
])('while the app is in front, a notification %s is shown or not: %#', (_, data, shown) =>
  expect(handleNotification(data)).toBe(shown),
);

test('in the background all notifications show, and after a change of account no chat counts as visible', async () => {
  setAppPhase('background');
  expect(handleNotification(reply)).toBe(true);

  // The views registered for Ana stay as they are; with Ben signed in, chat 5 must no longer hide
  // his notification.
  setAppPhase('active');
  await session.setAuth({ id: 'ben' }, 'access', 'refresh');
  expect(handleNotification({ ...reply, ownerId: 'ben' })).toBe(true);
});

// The expected routes show that '/today' is replaced just as an exact match, and that `sendText`
// is removed from a chat address.
test.each([
  [{ route: '/today' }, '/today-tasks'],
  [{ route: '/today?tab=1' }, '/today?tab=1'],
  [{ route: '/chat/5?sendText=hi' }, '/chat/5'],
  [{ route: '//elsewhere.example' }, null],
  [{ route: 'https://elsewhere.example' }, null],
  [{ route: '/chat/5', ownerId: 'ben' }, null],
  [{ route: '/chat/5', type: 'app_build' }, null],
  [null, null],
])('a tap on %j opens %s', (data, route) => expect(pushRoute(data, 'ana')).toBe(route));
