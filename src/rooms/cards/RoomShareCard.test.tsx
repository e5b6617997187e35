/*
 * Checks that opening a chat invitation marks the chat as a guest chat if someone else sent the
 * invitation, and not if the user did. Both cases render the card, press it and read the mark.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { render, screen, userEvent } from '@testing-library/react-native';
import { isGuestChat } from '@/conversations/threads/goneChats';
import { RoomShareCard } from './RoomShareCard';

jest.useFakeTimers();
jest.mock('react-native/Libraries/Components/Pressable/useAndroidRippleForView', () => () => null);
jest.mock('@/chat/requests/chatRoutes', () => ({ openChatById: () => {} }));

// The first value is also the chat id, so the two cases don't share a mark.
test.each([
  ['received', true],
  ['sent', false],
])('whoever opens an invitation that they have %s is a guest of the chat: %s', async (id, isGuest) => {
  render(
    <QueryClientProvider client={new QueryClient()}>
      <RoomShareCard share={{ kind: 'member', resource_id: id, title: 'Harbour' }} mine={!isGuest} />
    </QueryClientProvider>,
    { wrapper: InApp },
  );
  await userEvent.setup().press(screen.getByRole('button', { name: /Harbour/ }));
  expect(isGuestChat(id)).toBe(isGuest);
});
