import { ANNA } from '../account/seededAccounts';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { sharedMessage } from './seedMessage';
import { sharedMessages } from './sharedMessages';
import { newChatShare } from './state';

const AT = `/api/sandbox/${SEEDED_CHATS.samples}/files/download?path=`;
const BUILD = '<qelbuild>{"file":{"file":"made/r.pdf","name":"Report.pdf"}}</qelbuild>';

const shareOf = (text: string) =>
  newChatShare({
    conversationId: SEEDED_CHATS.samples,
    ownerId: ANNA,
    title: 'Coast',
    messages: [sharedMessage(false, text, 1)],
  });

const FILE = `${AT}uploads%2Fsales.csv`;

test.each([
  ['a definition that no link needs', `Have fun!\n\n[fair]: ${FILE}`],
  ['one that only a link without words needs', `Have fun. [\u200b][fair]\n\n[fair]: ${FILE}`],
  ['a link without words', `Have fun. [](${FILE})`],
  ['an attribute', `<b title="${FILE}">Have fun!</b>`],
  ['a card for a file that nobody made', `<qelbuild>{"file":{"file":"uploads/sales.csv"}}</qelbuild>`],
])('readers get no file that the owner of a reply did not see in it: %s', (_, text) => {
  expect(sharedMessages(shareOf(text))[0]?.attachments).toEqual([]);
});

test.each([
  '<qelagent>{"said":"4929"}</qelagent>',
  '<qelagent>{"said":"4929"}</qelmap>',
  '<qelciteg>{"id":"4929"}</qelciteg>',
  '<sources>4929</sources>',
  '[TOOL_MARKER:4929]',
  '<span title="4929"></span>',
  ' [](https://fair.example/4929)',
])('readers get no words that the owner did not see: %s', (hidden) => {
  expect(sharedMessages(shareOf(`Have fun!${hidden}`))[0]?.text.trim()).toBe('Have fun!');
});

test('links lose their titles; code keeps all of its own', () => {
  const code = '`<b title="x">`\n\n```html\n<b title="x">[](y)</b>\n```';
  const reply = (title: string) =>
    `${code}\n\n[The fair](https://fair.example${title}) [a]\n\n[a]: /b${title}`;
  expect(sharedMessages(shareOf(reply(' "4929"')))[0]?.text).toBe(reply(''));
});

test.each([
  ['a copy', `![Coast](${AT}made%2Fcoast%20(3).jpg)`, 'coast (3).jpg', '![Coast](FILE)'],
  ['a video', `![Waves](${AT}clip.mp4&kind=video)`, 'clip.mp4', '![Waves](FILE?kind=video)'],
  ['an address that was cut', `See [it](${AT}100%)`, '100%', 'See [it](FILE)'],
  ['a file that was built', `Here it is. ${BUILD}`, 'Report.pdf', 'Here it is. '],
])('readers of a link get %s', (_, text, name, shown) => {
  const share = shareOf(text);
  const [message] = sharedMessages(share);
  const [file] = message?.attachments ?? [];
  expect(file?.name).toBe(name);
  expect(message?.text).toBe(
    shown.replace('FILE', `/api/share/conversation/${share.token}/files/${file?.id}`),
  );
});
