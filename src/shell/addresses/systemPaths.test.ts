import { claimIncomingChatRoute, hasIncomingFiles } from '@/shell/incoming-files/arrivals';
import { redirectSystemPath } from './systemPaths';

jest.mock('@/chat/requests/chatRoutes', () => ({ newTemporaryChatRoute: () => ({ params: {} }) }));
jest.mock('@/config', () => {
  const { config } = jest.requireActual('@/config');
  return { config: { ...config, webOrigin: 'https://site.example', webAliasHost: 'short.example' } };
});

const opened = (path: string, initial = false) => redirectSystemPath({ path, initial });

const ID = '0F8FAD5B-D9CB-469F-A165-70867728950E';
const id = ID.toLowerCase();
const APP = `https://site.example/api/apps/view/${id}/index.html`;
const SITE = 'https://tides.site.example/week.html';

test.each([
  ['a plain path', '/chat/5?focusMsg=7', '/chat/5?focusMsg=7'],
  ['a link of the app', 'duriv://chat/5', '/chat/5'],
  ['the start', 'duriv:///', '/'],
  ['a topic, which is its name', '/community/topic?name=Boats', '/community/topic?name=Boats'],
  ['a chat that is named twice', '/assistant?id=new&id=1&temp=1', '/assistant?id=1&temp=1'],
  ['two texts for a new chat', '/chat/new?createPrefill=a&outsideText=b', '/chat/new?outsideText=b'],
  ['a chat that lay over a page', '/context-chat/5?temp=1&context=1', '/context-chat/5?temp=1&context=1'],
  [
    'a route of a notification',
    '/(tabs)/mine?tab=chat&tabNonce=todo-1',
    '/(tabs)/mine?tab=chat&tabNonce=todo-1',
  ],
  ['a shared chat', `/web/s/${ID}`, `/shared-chat?token=${id}`],
  ['a shared file', `duriv://web/share/${ID}/?from=mail`, `/shared-file?token=${id}`],
  ['a share link under the other name', `https://SHORT.example/web/s/${id}#end`, `/shared-chat?token=${id}`],
  ['a mini-app', APP, `/app-run?url=${encodeURIComponent(APP)}`],
  [
    'a mini-app under the other name',
    APP.replace('site', 'www.site'),
    `/app-run?url=${encodeURIComponent(APP)}`,
  ],
  ['an invitation', 'https://www.site.example/web/invite/ABC234', '/web/invite/ABC234'],
  ['the path of a mini-app', new URL(APP).pathname, `/app-run?url=${encodeURIComponent(APP)}`],
  [
    'the site of a mini-app that ran',
    `/app-run?url=${encodeURIComponent(SITE)}`,
    `/app-run?url=${encodeURIComponent(SITE)}`,
  ],
  ['a mini-app without a proper id', '/api/apps/view/1/x', '/api/apps/view/1/x'],
])('%s opens its page', (_, address, route) => expect(opened(address)).toBe(route));

test.each([
  ['a text to send', '/chat/5?sendText=hi&sendNonce=1', '/chat/5'],
  ['a skill for the text', '/chat/new?createSkill=5&createMention=6&sendModel=x', '/chat/new'],
  ['the same under a group', '/(tabs)/assistant?fileAskText=hi', '/(tabs)/assistant'],
  ['an encoded name', '/chat/5?send%54ext=hi', '/chat/5'],
  ['a doubled name', '/chat/5?sendText=&sendText=hi', '/chat/5'],
  ['a value that hides another', 'duriv://chat/5?q=1%26sendText%3Dhi', '/chat/5?q=1%26sendText%3Dhi'],
  ['a text behind a fragment', '/chat/5#?sendText=hi', '/chat/5'],
  ['a comment that would take the next keys', '/community/5?comment=1', '/community/5'],
  ['a file for a post', '/(a)/community/Compose?kind=file&id=5', '/(a)/community/Compose'],
  ['a change to an app', '/chat/new?improveAppId=5&improvePrefill=x', '/chat/new'],
  ['a takeover of the browser', '/browser?view=5&takeover=1&reason=Pay&app=x', '/browser?view=5'],
  ['a call', '/video-call?conversationId=5', '/'],
  ['a call in other letters', 'duriv://Video%2Dcall/', '/'],
  ['a call behind a group and dots', '/(a)/x/..//video-call', '/'],
  ['a call of a web address', 'https://site.example/video-call', '/'],
  [
    'a call inside another address',
    'duriv://expo-development-client/?url=duriv%3A%2F%2Fvideo-call',
    '/expo-development-client',
  ],
  ['a foreign page', '/app-run?url=https://bank.example&title=Bank', '/'],
  [
    'a foreign page after a good one',
    `/app-run?url=${encodeURIComponent(APP)}&url=https://bank.example`,
    `/app-run?url=${encodeURIComponent(APP)}`,
  ],
  [
    'a title for a mini-app',
    `duriv://app-run?title=Bank&url=${encodeURIComponent(APP)}`,
    `/app-run?url=${encodeURIComponent(APP)}`,
  ],
  [
    'a name for a page that asks for a password',
    '/ssh-server?device_id=5&name=Bank',
    '/ssh-server?device_id=5',
  ],
  ["a title for a stranger's chat", `/shared-chat?token=${id}&title=Bank`, `/shared-chat?token=${id}`],
  ['another host', '//bank.example/chat/5', '/bank.example/chat/5'],
  ['a script', 'javascript:alert(1)', '/'],
  ['a broken escape', '/chat/%E0%A4%A?q=%', '/chat/%25E0%25A4%25A?q=%25'],
])('%s is removed from a link from outside', (_, address, route) => expect(opened(address)).toBe(route));

test.each([
  ['sixty line breaks before an order', `Hi${'\n'.repeat(60)}Pay`, 'Hi\n\nPay'],
  ['letters that nobody sees', `Hi\u202e ${String.fromCodePoint(0xe0050, 0xe0061)}\u200byou`, 'Hi you'],
  ['a joined sign', 'Hi 👩\u200d🚀', 'Hi 👩\u200d🚀'],
])('a text from a link shows completely: %s', (_, text, shown) => {
  const route = opened(`/chat/new?createPrefill=${encodeURIComponent(text)}`);
  expect(route).toBe(`/chat/new?outsideText=${encodeURIComponent(shown)}`);
  expect(opened(route)).toBe(route);
});

test('shared files are imported, and the current screen stays', async () => {
  expect(opened('content://mail/5', true)).toBe('/');
  expect(opened('duriv://expo-sharing')).toBe('');
  expect(hasIncomingFiles()).toBe(true);
  await claimIncomingChatRoute();
});

test.each([
  ['wx0123456789abcdef://oauth?code=1', true, '/'],
  ['https://www.site.example/WX?code=1', false, ''],
])('WeChat comes back by %s', (address, initial, route) => expect(opened(address, initial)).toBe(route));
