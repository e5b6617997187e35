import { useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback, useRef } from 'react';
import { api } from '@/api/api';
import { noteThreadRead } from '@/conversations/threads/threadsQuery';
import { appState } from '@/platform/system/appState';

/** A chat that is only open for a moment doesn't count as read. */
const READ_AFTER_MS = 800;

type Reading = {
  conversationId: string;
  enabled: boolean;
  messageId: string | undefined;
};

export function useMemberReadMark({ conversationId, enabled, messageId }: Reading) {
  const client = useQueryClient();
  const marked = useRef('');
  useFocusEffect(
    useCallback(() => {
      if (!enabled || !messageId) return;
      const key = `${conversationId}:${messageId}`;
      const mark = async () => {
        if (marked.current === key || appState.current() !== 'active') return;
        marked.current = key;
        try {
          await api.markConversationMembershipRead(conversationId, messageId);
          noteThreadRead(client, conversationId);
        } catch {
          // The next visit tries again.
          if (marked.current === key) marked.current = '';
        }
      };
      const timer = setTimeout(mark, READ_AFTER_MS);
      const stop = appState.subscribe((phase) => phase === 'active' && void mark());
      return () => {
        clearTimeout(timer);
        stop();
      };
    }, [client, conversationId, enabled, messageId]),
  );
}
