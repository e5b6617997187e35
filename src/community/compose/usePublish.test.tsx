/*
 * Checks the order of two loads that `usePublish` waits for: the published texts from the server
 * and the draft from the device. The storage is mocked so that the test itself decides when the
 * draft arrives.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { emptyDraft } from '@/composer/drafts/draft';
import { usePublish } from './usePublish';

/**
 * The conversation must equal the name that `useKeptPost` builds for the headline of file `f1`, or
 * the draft wouldn't be found.
 */
const storedDraft = {
  ...emptyDraft(),
  userId: 'anna',
  conversation: 'post:file:f1:headline',
  text: 'The weather at sea',
};
/**
 * Jest lets a hoisted mock factory use an outer variable only if its name starts with `mock`.
 */
const mockDevice = { drafts: [storedDraft], read: () => {} };
jest.mock('@/composer/drafts/draftStorage', () => ({
  storeDraft: (_: string, __: string, current: () => unknown) => {
    // Storing nothing deletes the draft, so a hook that forgets the texts too early loses it here.
    if (!current()) mockDevice.drafts = [];
  },
  draftsOnDevice: async () => {
    // The read hangs until the test calls `mockDevice.read`, which becomes the resolver of this
    // promise.
    await new Promise<void>((resolve) => (mockDevice.read = resolve));
    return mockDevice.drafts;
  },
  hasExtras: () => false,
}));

test('a stored draft is restored even if it loads after the server’s answer', async () => {
  jest.spyOn(session, 'getUserId').mockReturnValue('anna');
  jest.spyOn(api, 'communityPublished').mockResolvedValue({ post_id: 'p1', headline: 'The weather' });
  const work = { kind: 'file', id: 'f1', title: 'report.pdf' } as const;
  const { result, unmount } = renderHook(() => usePublish('anna', work), {
    wrapper: ({ children }) => (
      <QueryClientProvider client={queryClient}>
        <InApp>{children}</InApp>
      </QueryClientProvider>
    ),
  });
  // The fields now equal the published texts. Without waiting for the drafts, the hook would take
  // this for an unchanged post and delete the draft.
  await waitFor(() => expect(result.current.texts.headline).toBe('The weather'));
  await act(async () => mockDevice.read());
  expect(result.current.texts.headline).toBe('The weather at sea');
  unmount();
  queryClient.clear();
});
