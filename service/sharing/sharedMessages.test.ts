import { ANNA } from '../account/seededAccounts';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { sharedMessage } from './seedMessage';
import { sharedMessages } from './sharedMessages';
import { newChatShare } from './state';

const AT = `/api/sandbox/${SEEDED_CHATS.samples}/files/download?path=`;
const BUILD = '<qelbuild>{"file":{"file":"made/r.pdf","name":"Report.pdf"}}</qelbuild>';

test.each([
  ['a copy', `![Coast](${AT}made%2Fcoast%20(3).jpg)`, 'coast (3).jpg', '![Coast](FILE)'],
  ['a video', `![Waves](${AT}clip.mp4&kind=video)`, 'clip.mp4', '![Waves](FILE?kind=video)'],
  ['an address that was cut', `See ${AT}100%`, '100%', 'See FILE'],
  ['a file that was built', `Here it is. ${BUILD}`, 'Report.pdf', 'Here it is. '],
])('readers of a link get %s', (_, text, name, shown) => {
  const share = newChatShare({
    conversationId: SEEDED_CHATS.samples,
    ownerId: ANNA,
    title: 'Coast',
    messages: [sharedMessage(false, text, 1)],
  });
  const [message] = sharedMessages(share);
  const [file] = message?.attachments ?? [];
  expect(file?.name).toBe(name);
  expect(message?.text).toBe(
    shown.replace('FILE', `/api/share/conversation/${share.token}/files/${file?.id}`),
  );
});
