/*
 * Renders a bubble with a place and presses long on the map card inside it, to check that the
 * touch reaches the handler of the message.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { render, screen, userEvent } from '@testing-library/react-native';
import { createOpenRoom } from '@/rooms/open-room/openRoom';
import { RoomContext } from '@/rooms/RoomContext';
import { createToasts } from '@/ui/notices/toasts';
import { MessageBubble } from './MessageBubble';

// userEvent advances these timers itself, so the long press takes no real time.
jest.useFakeTimers();
// Ripples are drawn by Android's own views, which tests don't have.
jest.mock('react-native/Libraries/Components/Pressable/useAndroidRippleForView', () => () => null);

test('a long press on the map card of a place opens the menu of its message', async () => {
  const surroundings = { toast: createToasts(), setParameters() {} };
  const room = createOpenRoom({ id: 'r1', user: { id: 'u1' }, surroundings });
  const place = '<qelloc>{"lat":53.5,"lng":10,"name":"Quay"}</qelloc>';
  const openMenu = jest.fn();
  render(
    <QueryClientProvider client={new QueryClient()}>
      <RoomContext value={room}>
        <MessageBubble message={{ id: 'm1', content: place }} onLongPress={openMenu} />
      </RoomContext>
    </QueryClientProvider>,
    { wrapper: InApp },
  );
  await userEvent.setup().longPress(screen.getByText(/^Open in/));
  // The bubble hands this handler to the map card and to the area around it, so one call also
  // shows that a press doesn't count twice.
  expect(openMenu).toHaveBeenCalledTimes(1);
});
