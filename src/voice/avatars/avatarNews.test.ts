/*
 * Feeds sequences of avatar states to the news tracker and checks what it reports, and in which
 * order. The id stays the same within a test because the tracker remembers avatars by id.
 */
import { createAvatarNews } from './avatarNews';

const states = {
  making: { status: 'processing' },
  staging: { status: 'ready', stage: 'background' },
  both: { status: 'processing', stage: 'background' },
  ready: { status: 'ready' },
  warned: { status: 'ready', notice: 'Too dark' },
  failed: { status: 'failed' },
} as const;

// Each row holds the end of the test's title, the states in order and the expected news. An avatar
// made with a background gives one item, since news about the avatar replaces news about its
// background.
test.each<[string, (keyof typeof states)[], string[]]>([
  ['made before the page opened', ['ready', 'ready'], []],
  [
    'made, then given a background',
    ['making', 'ready', 'ready', 'staging', 'ready'],
    ['avatar', 'background'],
  ],
  ['made with a background', ['both', 'staging', 'ready', 'ready'], ['avatar']],
  ['with a notice', ['staging', 'warned', 'warned'], ['background: Too dark']],
  ['failed', ['making', 'failed', 'ready'], []],
])('an avatar that was %s', (_, steps, expected) => {
  const news = createAvatarNews();
  // `flatMap` drops the empty arrays that stand for steps without news.
  const reported = steps.flatMap((name) => news.checkAvatar({ id: 'photo:1', ...states[name] }) ?? []);
  expect(reported.map(({ about, notice }) => (notice ? `${about}: ${notice}` : about))).toEqual(expected);
});

test('an avatar that is ready at once is reported once', () => {
  const news = createAvatarNews();
  const avatar = { id: 'photo:1', status: 'ready' };
  expect([news.checkNewAvatar(avatar), news.checkAvatar(avatar), news.checkNewAvatar(avatar)]).toEqual([
    { about: 'avatar', notice: '' },
    null,
    null,
  ]);
});
