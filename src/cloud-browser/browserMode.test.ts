/*
 * Checks how a link's parameters become a mode: which one wins, and what becomes of invalid ids
 * and long reasons.
 */
import { readBrowserMode } from './browserMode';

/**
 * Has capitals, so the cases also show that ids are turned into lower case.
 */
const APP = 'A0000000-0000-4000-8000-00000000000F';
const app = APP.toLowerCase();

// `toMatchObject` compares only the listed fields, so the long reason's case checks just the cut
// from 200 to 120 characters.
test.each<[string, Record<string, unknown>, object]>([
  [
    'a mini app, whatever the other parameters are',
    { app: APP, shared: APP, view: '5' },
    { kind: 'app', app, reason: '' },
  ],
  ['a mini app with a long reason', { app, reason: 'x'.repeat(200) }, { reason: 'x'.repeat(120) }],
  [
    'the owner of a chat',
    { shared: APP },
    { kind: 'shared', app: `shared:${app}`, chat: app, replyChat: app },
  ],
  ['the user’s own, shown for a chat', { view: '5' }, { kind: 'own', chat: '5', replyChat: '' }],
  [
    'the user’s own, shown for a running reply',
    { conversationId: '5' },
    { kind: 'own', chat: '5', replyChat: '5' },
  ],
  [
    'the user’s own, if the ids are invalid',
    { app: 'x', shared: [app] },
    { kind: 'own', chat: '', replyChat: '' },
  ],
])('parameters open the browser of %s', (_, params, mode) =>
  expect(readBrowserMode(params)).toMatchObject(mode),
);
