import { QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { render, screen } from '@testing-library/react-native';
import { threadsPage } from '@/api/records/threads';
import { queryClient } from '@/cache/queryClient';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import PostCard from './PostCard';

test('nobody who posts passes for a friend of the reader', () => {
  const ben = { user_id: 'b1', username: 'ben_01', name: 'Ben' };
  const room = { id: 'r', kind: 'room', title: 'Ben', members: { preview: [ben] } };
  queryClient.setQueryData(threadsQuery.queryKey, threadsPage({ threads: [room] }));
  const authors = [ben, { user_id: 'e1', username: 'eve_24', name: 'Ben' }];
  render(
    <>
      {authors.map(({ user_id: id, ...author }) => (
        <PostCard key={id} post={{ id, kind: 'app', author: { id, ...author } }} onMenu={() => {}} />
      ))}
    </>,
    {
      wrapper: ({ children }) => (
        <QueryClientProvider client={queryClient}>
          <InApp>{children}</InApp>
        </QueryClientProvider>
      ),
    },
  );
  expect(screen.getAllByText(/^Ben/).map(({ props }) => props.children)).toEqual(['Ben', 'Ben · @eve_24']);
  screen.unmount();
  queryClient.clear();
});
