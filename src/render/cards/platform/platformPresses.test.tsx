/*
 * Checks what a press in the inline platform gallery does, for web results, for other results and
 * for a prepared action. The tests render the gallery with entries that share one `meta`, press
 * texts on the screen and look at which mocked opener or callback was called. Clipboard, haptics
 * and link modules are mocked, so a press has no effect outside the test.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { applyLanguage } from '@/i18n/translation';
import { copyText } from '@/platform/system/clipboard';
import { openAppLink } from '@/platform/system/systemLinks';
import { openPlatformUrl } from '@/render/links/openPlatformUrl';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { InlinePlatformGallery } from './InlinePlatformGallery';
import type { PlatformCard, PlatformCardItem } from './platformCard';

jest.mock('@/platform/screen/haptics', () => ({ copiedAsync: jest.fn() }));
jest.mock('@/platform/system/clipboard', () => ({ copyText: jest.fn(async () => {}) }));
// `openAppLink` resolves to false, which stands for an app that is not installed. The second test
// needs this to reach the web address.
jest.mock('@/platform/system/systemLinks', () => ({
  openAppLink: jest.fn(async () => false),
  openSystemLink: jest.fn(async () => {}),
}));
jest.mock('@/render/links/openPlatformUrl', () => ({ openPlatformUrl: jest.fn(async () => {}) }));

const onOpenSource = jest.fn();

function show(meta: PlatformCard, ...items: PlatformCardItem[]) {
  const entries = items.map((item) => ({ item, meta }));
  render(<InlinePlatformGallery entries={entries} onOpenSource={onOpenSource} />, { wrapper: ThemeProvider });
  return entries;
}
const press = (text: string) => fireEvent.press(screen.getByText(text));

// `clearAllMocks` forgets earlier calls but keeps the implementations given to `jest.fn`, so
// `openAppLink` still resolves to false in each test.
beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  applyLanguage('en');
});
afterEach(() => jest.useRealTimers());

test('web pages open in the list of sources, other results in their app or website', async () => {
  const video = {
    url: 'https://c.example',
    title: 'C',
    image: 'i',
    media_type: 'video',
    media_url: 'https://v.example',
  };
  const entries = show(
    { kind: 'web', platform_id: 'news' },
    { url: 'https://a.example', title: 'A', snippet: 'S' },
    video,
    {
      url: 'https://b.example',
      title: 'B',
      snippet: 'S',
      author: 'Mira',
      author_url: 'https://b.example/mira',
    },
  );
  // The callback gets just the web entries, and the index counts within that shorter list: B is
  // third of the three entries but has index 1 after the video is left out.
  press('B');
  expect(onOpenSource).toHaveBeenCalledWith([entries[0], entries[2]], 1);
  expect(openPlatformUrl).not.toHaveBeenCalled();

  press('Mira');
  expect(openPlatformUrl).toHaveBeenLastCalledWith(
    'https://b.example/mira',
    expect.objectContaining({ resultKind: 'user' }),
  );
  // The count stays at 1, the earlier press on the author: pressing the title of a video opens no
  // page. Its page opens through "Source".
  press('C');
  expect(openPlatformUrl).toHaveBeenCalledTimes(1);
  press('Source');
  expect(openPlatformUrl).toHaveBeenLastCalledWith('https://c.example', expect.anything());
  expect(onOpenSource).toHaveBeenCalledTimes(1);
  await act(async () => {});
});

test('a prepared action copies its text, and opens the web where the app is missing', async () => {
  show(
    { kind: 'listing', platform: 'Rides' },
    {
      url: 'https://rides.example',
      layout: 'action',
      action: {
        type: 'ride',
        capability: 'copy_then_open',
        copy_text: 'Pier',
        destination: 'Pier',
        native_url: 'rides://go',
        web_url: 'https://rides.example/go',
      },
    },
  );
  expect(screen.queryByText('My location')).toBeNull();
  // The press starts a chain of promises (copy, try the app, then the web), so it runs inside an
  // async `act` that lets them settle before the checks.
  await act(async () => press('Copy & open Rides'));
  expect(copyText).toHaveBeenCalledWith('Pier');
  expect(screen.getByText('Destination copied')).toBeTruthy();
  expect(openAppLink).toHaveBeenCalledWith('rides://go');
  expect(openPlatformUrl).toHaveBeenCalledWith('https://rides.example/go');
});
