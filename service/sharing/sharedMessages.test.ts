import { ANNA, BEN } from '../account/seededAccounts';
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

test.each([
  'A tag like `<b title="x">` or `<suggestions>` goes into the page.',
  '```html\n<sources><b title="x">[](y)</b></sources>\n```',
  '[Anna]: yes "really"',
  'They wrote:\n[Anna]: yes "really"',
  '(Go to [the fair](https://fair.example) (today))',
])('readers get all that the owner saw: %s', (text) => {
  expect(sharedMessages(shareOf(text))[0]?.text).toBe(text);
});

test('readers learn who else wrote, and nothing by which they could become friends of theirs', () => {
  const by = (user_id: string, username: string) => ({
    ...sharedMessage(true, 'Hi', 1),
    metadata: { sender: { kind: 'user', user_id, name: 'Anna', username, avatar: null } },
  });
  const share = { ...shareOf(''), messages: [by(ANNA, 'anna_01'), by(BEN, 'ben_01')] };
  const [own, guests] = sharedMessages(share);
  expect(own?.writer).toBeUndefined();
  expect(guests?.writer).toMatchObject({ name: 'Anna', username: 'ben_01' });
  expect(JSON.stringify(guests)).not.toContain(BEN);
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
