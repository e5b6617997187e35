import { readBrowserMode } from './browserMode';

const APP = 'A0000000-0000-4000-8000-00000000000F';
const app = APP.toLowerCase();

test.each<[string, Record<string, unknown>, object]>([
  [
    'a small app, whatever else is said',
    { app: APP, shared: APP, view: '5' },
    { kind: 'app', app, reason: '' },
  ],
  ['a small app with a long reason', { app, reason: 'x'.repeat(200) }, { reason: 'x'.repeat(120) }],
  [
    'a chat that lends it',
    { shared: APP },
    { kind: 'shared', app: `shared:${app}`, chat: app, replyChat: app },
  ],
  ['one’s own for a chat', { view: '5' }, { kind: 'own', chat: '5', replyChat: '' }],
  ['one’s own for a running reply', { conversationId: '5' }, { kind: 'own', chat: '5', replyChat: '5' }],
  ['one’s own, when names are none', { app: 'x', shared: [app] }, { kind: 'own', chat: '', replyChat: '' }],
])('the browser of %s', (_, params, mode) => expect(readBrowserMode(params)).toMatchObject(mode));
