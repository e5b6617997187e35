import { QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { screen } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';
import { threadsPage } from '@/api/records/threads';
import { queryClient } from '@/cache/queryClient';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { GiftView } from './GiftView';

test.each([
  ['a friend', 'b1', 'Ben', 'From Ben'],
  ['a friend who is called like us', 'c1', 'QEL AI Gifts', 'From @cleo_01 · QEL AI Gifts'],
  ['a stranger who is called like us', '7d0e2f10', 'QEL AI Gifts', 'From @7d0e2f · QEL AI Gifts'],
])('a gift of %s', (_, sender_id, sender_name, words) => {
  const room = (user_id: string, username: string, name: string) => ({
    id: `room-${user_id}`,
    kind: 'room',
    title: name,
    members: { count: 2, preview: [{ user_id, username, name }] },
  });
  const threads = [room('b1', 'ben_01', 'Ben'), room('c1', 'cleo_01', 'QEL AI Gifts')];
  const page = threadsPage({ threads });
  if (page) queryClient.setQueryData(threadsQuery.queryKey, page);
  renderRouter({
    index: () => (
      <QueryClientProvider client={queryClient}>
        <InApp>
          <GiftView gift={{ id: 'g1', sender_id, sender_name, amount: 500 }} ownerId="anna" />
        </InApp>
      </QueryClientProvider>
    ),
  });
  expect(screen.getByText(words)).toBeTruthy();
  queryClient.clear();
});
