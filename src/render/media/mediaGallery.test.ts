/*
 * Tests how addresses are reduced to keys and names, how media are found in message texts, and how
 * `buildGallery` combines the transcript, the service's list and a tap. The helpers build minimal
 * rows, items and taps, so each test spells out only what matters to it.
 */
import type { ConversationMediaItem } from '@/api/endpoints/chat/chatFiles';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { buildGallery, type MediaTap } from './mediaGallery';
import { chatMediaKey, generatedImageName, hasVideoMarker, withoutVideoMarker } from './mediaIdentity';
import { markdownMedia, messageMedia } from './transcriptMedia';

// One file can have several addresses, so tokens and the order of parameters don't count. A broken
// escape such as `%E0%A4` is kept as it stands.
test.each([
  ['DB:AbC1', 'db:abc1'],
  ['https://qel.example/api/sandbox/c1/files/download?path=out%2Fa.png&token=x', 'sandbox:c1:out/a.png'],
  ['/api/sandbox/c1/files/download?token=x&path=db%3AXyZ', 'db:xyz'],
  ['/api/sandbox/%E0%A4/files/download?path=a.png', 'sandbox:%E0%A4:a.png'],
  ['/api/knowledge-base/preview?file_id=F1', 'kb:f1'],
  ['/api/img?url=https%3A%2F%2FA.example%2Fb%20c.png', chatMediaKey('https://a.example/b%20c.png')],
  ['/a/b.png/?token=x', chatMediaKey('/a/b.png')],
])('%s is known as %s', (address, key) => {
  expect(chatMediaKey(address)).toBe(key);
});

test.each([
  ['v.mp4?kind=video&t=3', true, 'v.mp4?t=3'],
  ['v.mp4?a=1&kind=video', true, 'v.mp4?a=1'],
  ['v.mp4?kind=video', true, 'v.mp4'],
  ['v.mp4?kind=videos', false, 'v.mp4?kind=videos'],
])('the video marker of %s', (address, isVideo, plain) => {
  expect(hasVideoMarker(address)).toBe(isVideo);
  expect(withoutVideoMarker(address)).toBe(plain);
});

test('a picture without a name always gets the same one', () => {
  // The expected name holds the last ten letters and digits of `photo_2024.png`.
  expect(generatedImageName('/api/sandbox/c/files/download?path=out%2Fphoto_2024.png')).toBe(
    'img_oto2024png.png',
  );
  expect(generatedImageName('/a.png?token=1')).toBe('img_c81ddfb5.png');
});

test('pictures in code and cards are text', () => {
  // Only b and e are pictures: the others sit in a code span, a fence and a card. The space in b's
  // address is escaped, and those around e's are dropped.
  const text = '`![a](1)` ![b](<2 x> "t")\n```\n![c](3)\n```\n<qelbuild>![d](4)</qelbuild> ![e]( 5 )';
  expect(markdownMedia(text)).toEqual([
    { src: '2%20x', alt: 'b' },
    { src: '5', alt: 'e' },
  ]);
});

const row = (id: string, text: string, more: Partial<ChatRow> = {}): ChatRow => ({
  id,
  role: 'assistant',
  text,
  ...more,
});
/**
 * Without a message id, an item has to be matched by its picture. Items with the same source need
 * different keys, because the gallery skips a repeated key.
 */
const item = (src: string, more: Partial<ConversationMediaItem> = {}): ConversationMediaItem => ({
  key: src,
  db_id: '',
  message_id: '',
  role: 'assistant',
  timestamp: '',
  type: 'image',
  src,
  name: '',
  alt: '',
  mime: '',
  size: null,
  expired: false,
  ...more,
});
/**
 * The uri shows whether an entry came from the tap or was built from a list.
 */
const tapOn = (src: string, messageId?: string): MediaTap => ({
  src,
  kind: 'image',
  args: { uri: `tapped ${src}` },
  messageId,
});

/**
 * `located` is the mock's own list of calls, so it also shows calls made after this returns.
 */
const open = (tap: MediaTap, rows: ChatRow[], items: ConversationMediaItem[] | null = null) => {
  const locate = jest.fn();
  const gallery = buildGallery(tap, { items, rows: () => rows, locate });
  return { ...gallery, names: gallery?.items.map(({ key }) => key), located: locate.mock.calls, gallery };
};

test('the gallery has videos of finished build cards', () => {
  const build = (status: string, jobId: string) =>
    `<qelbuild>${JSON.stringify({ jobId, status, resourceType: 'file', conversationId: 'c', file: { name: 'a.MP4', file: 'out/a.mp4' } })}</qelbuild>`;
  // The running card is left out, and the two finished ones share a file, which appears once.
  const media = messageMedia([row('1', build('running', 'x') + build('done', 'x') + build('done', 'y'))]);
  expect(media.map(({ id }) => id)).toEqual(['sandbox:c:out/a.mp4']);
});

test('the same picture in two messages opens at the one that was tapped', () => {
  const rows = [row('1', '![](/a.png)'), row('2', '![](/b.png) ![](/a.png)', { dbId: 'd2' })];
  // The id `2::1` is a piece of message 2, whose match is the third entry.
  expect(open(tapOn('/a.png', '2::1'), rows)).toMatchObject({ names: ['1#0', '2#0', '2#1'], index: 2 });
  expect(open(tapOn('/a.png', '1'), rows).index).toBe(0);
});

test("the gallery follows the service's list, and finds the message of an item by its picture", () => {
  // The first item claims message 1. The id `table:7` names no row, so the last item gets message
  // 3, the one unclaimed message with that picture. The expired item has no local copy and drops
  // out.
  const rows = [row('1', '![](/a.png)'), row('2', 'x'), row('3', '![](/a.png)')];
  const items = [
    item('/a.png', { key: 'first', message_id: '1' }),
    item('/old.png', { expired: true }),
    item('/a.png', { key: 'second', message_id: 'table:7' }),
  ];
  const { gallery, names, index, located } = open(tapOn('/a.png', '3'), rows, items);
  expect({ names, index }).toEqual({ names: ['first', 'second'], index: 1 });
  gallery?.items[1]?.onLocate?.();
  expect(located).toEqual([['3']]);
});

test("a tapped picture that isn't listed is added at its message, or opens alone", () => {
  // Message 2 lies between the two pictures, so the new one goes in at index 1. The id `gone`
  // matches no row, which leaves no place for it.
  const rows = [row('1', '![](/a.png)'), row('2', 'x'), row('3', '![](/b.png)')];
  expect(open(tapOn('/new.png', '2'), rows)).toMatchObject({
    index: 1,
    items: { 1: { uri: 'tapped /new.png' } },
  });
  expect(open(tapOn('/new.png', 'gone'), rows).gallery).toBeNull();
});
