/*
 * Renders a post card for each author in the table, inside the query client and the app wrapper,
 * and looks for two texts: the name and the line that tells whose post it is.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { render, screen } from '@testing-library/react-native';
import { queryClient } from '@/cache/queryClient';
import PostCard from './PostCard';

test.each([
  ['Ben', { username: 'eve_24' }, 'Ben', '@eve_24'],
  ['@eve_24 · QEL AI', { username: 'eve_24' }, 'QEL AI', '@eve_24'],
  ['QEL AI', { official: true }, 'QEL AI', 'Official account'],
])('a post of %s says below the name whose it is', (name, author, shown, whose) => {
  render(
    <PostCard post={{ id: 'p', kind: 'app', author: { id: 'e1', name, ...author } }} onMenu={() => {}} />,
    {
      wrapper: ({ children }) => (
        <QueryClientProvider client={queryClient}>
          <InApp>{children}</InApp>
        </QueryClientProvider>
      ),
    },
  );
  // getByText throws unless exactly one element matches, so these lookups are the assertions.
  screen.getByText(shown);
  screen.getByText(whose);
});
