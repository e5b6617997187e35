import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { queryClient } from '@/cache/queryClient';
import { createOpenChat } from '@/chat/openChat';
import { ChatContext } from '@/chat/state/ChatContext';
import { applyAppContext } from '@/chat/state/conversationContext';
import { createToasts } from '@/ui/notices/toasts';
import { useThreadFacts } from './threadFacts';

test('menus call a chat about an app by its own name, the header by that of the app', () => {
  const chat = createOpenChat({
    user: { id: 'ana' },
    conversationId: '5',
    parameters: { temp: '1' },
    surroundings: { toast: createToasts(), setParameters() {}, openChat() {}, openNewChat() {} },
  });
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queryClient}>
      <ChatContext value={chat}>{children}</ChatContext>
    </QueryClientProvider>
  );
  applyAppContext(chat, { id: '3', title: 'Tides' });
  queryClient.setQueryData(['threads'], { threads: [{ id: '5', kind: 'chat', title: 'Colours' }] });
  const { result } = renderHook(useThreadFacts, { wrapper });
  expect(result.current).toMatchObject({ name: 'Colours', headerTitle: 'Tides' });
  queryClient.clear();
});
