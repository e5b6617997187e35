import { createOpenChat } from '@/chat/openChat';
import { createToasts } from '@/ui/notices/toasts';
import { onDragStart, onTranscriptLayout, onTranscriptScroll } from './listEvents';

const CONTENT = 2000;

test('what is read near the end stands there again once something above the composer has come and gone', () => {
  const chat = createOpenChat({
    user: { id: 'u1' },
    conversationId: 'c1',
    parameters: {},
    surroundings: { toast: createToasts(), setParameters() {}, openChat() {}, openNewChat() {} },
  });
  let place = 0;
  let viewport = 700;
  const tellScroll = () => onTranscriptScroll(chat, { offset: place, content: CONTENT, viewport });
  const scrollTo = (offset: number) => {
    place = offset;
  };
  chat.views.list = { scrollTo } as typeof chat.views.list;
  onTranscriptLayout(chat, viewport);
  onDragStart(chat);
  scrollTo(1200);
  tellScroll();

  viewport = 450;
  onTranscriptLayout(chat, viewport);
  expect(place).toBe(1450);
  tellScroll();

  // As browsers do it: the list moves to its end before the new height is told.
  viewport = 700;
  scrollTo(CONTENT - viewport);
  tellScroll();
  onTranscriptLayout(chat, viewport);
  expect(place).toBe(1200);
});
