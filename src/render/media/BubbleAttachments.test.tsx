/*
 * Renders a message's attachments with the viewer and the gallery replaced by mocks, and checks
 * which tiles appear and what a press hands over. Pictures and video facts are mocked as well, so
 * nothing is loaded.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import { AttachmentViewerContext } from '@/files/useAttachmentViewer';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { BubbleAttachments } from './BubbleAttachments';
import { ChatMediaGalleryContext } from './ChatMediaGallery';

// A string as the component renders a plain host element of that name, which keeps the image
// library and its cache out of these tests.
jest.mock('./CachedChatImage', () => ({ CachedChatImage: 'Picture' }));
jest.mock('@/files/video/videoFacts', () => ({
  useVideoFacts: () => ({ gone: false, meta: null }),
}));

const open = jest.fn();
const openMedia = jest.fn(() => true);
/**
 * Each call renders a new tree, and `screen` then refers to the latest one. That is why a test can
 * call this twice and query only the second result.
 */
const show = (blocks: readonly AttachmentBlock[], props: object = {}) =>
  render(
    <ThemeProvider>
      <AttachmentViewerContext value={{ open, openGallery: jest.fn(), preload: jest.fn(), close: jest.fn() }}>
        <ChatMediaGalleryContext value={{ openMedia }}>
          <BubbleAttachments blocks={blocks} messageId="m" {...props} />
        </ChatMediaGalleryContext>
      </AttachmentViewerContext>
    </ThemeProvider>,
  );

const pictures = (count: number) =>
  Array.from(
    { length: count },
    (_, index): AttachmentBlock => ({ type: 'image', src: `https://a.example/${index}`, name: `p${index}` }),
  );

beforeEach(() => jest.clearAllMocks());

test('nine pictures fit, more of them hide behind the last tile', () => {
  show(pictures(9));
  expect(screen.getAllByLabelText(/^p\d/)).toHaveLength(9);
  // With ten pictures, eight tiles keep their names and the ninth place takes the count: 10 - 8 =
  // 2 hidden. The picture behind the count has no label, so the pattern doesn't match it.
  show(pictures(10));
  expect(screen.getAllByLabelText(/^p\d/)).toHaveLength(8);
  fireEvent.press(screen.getByLabelText('Show 2 more images'));
  expect(screen.getAllByLabelText(/^p\d/)).toHaveLength(10);
});

// The conversation's id makes the difference: without it no download address can be built, and the
// file on this device is used. The identity "db:1" is the same both times.
test('a video opens from this device while it is being sent, and from the server later', () => {
  const video = { type: 'video', name: 'v.mp4', src: 'file:///v.mp4', sandboxPath: 'db:1' } as const;
  show([video]);
  fireEvent.press(screen.getByRole('button', { name: /v\.mp4/ }));
  show([video], { conversationId: 'c' });
  fireEvent.press(screen.getByRole('button', { name: /v\.mp4/ }));
  expect(openMedia.mock.calls).toMatchObject([
    [{ src: 'db:1', messageId: 'm', args: { uri: 'file:///v.mp4' } }],
    [{ src: 'db:1', args: { uri: expect.stringContaining('/api/sandbox/c/files/download?path=db%3A1') } }],
  ]);
});

test("only the user's own HTML files open as pages", () => {
  const page = {
    type: 'attachment',
    name: 'a.HTML',
    href: 'https://a.example/a',
    file_path: 'a',
    size: 1,
  } as const;
  show([page], { own: true });
  fireEvent.press(screen.getByRole('button', { name: 'a' }));
  show([page]);
  fireEvent.press(screen.getByRole('button', { name: 'a' }));
  // The upper-case ending counts as HTML too. For a file that isn't the user's own, no kind is
  // passed at all.
  expect(open.mock.calls.map(([item]) => item.kind)).toEqual(['html', undefined]);
});

// React reports duplicate keys through console.error, so the spy must stay unused. The blocks are
// equal in name and path, which leaves only their position to tell them apart.
test("files with the same name don't cause key warnings", () => {
  const errors = jest.spyOn(console, 'error').mockImplementation(() => {});
  const video: AttachmentBlock = { type: 'video', name: 'v.mp4', sandboxPath: '' };
  const file: AttachmentBlock = { type: 'attachment', name: 'a.pdf', href: '', file_path: '', size: 0 };
  show([video, video, file, file], { sending: true });
  expect(errors.mock.calls).toEqual([]);
});
