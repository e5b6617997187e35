import { useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback, useRef } from 'react';
import { api } from '@/api/api';
import { noteThreadRead } from '@/conversations/threads/threadsQuery';
import { appState } from '@/platform/system/appState';

/** A chat that is only open for a moment doesn't count as read. */
const READ_AFTER_MS = 800;

type ReadMarkOptions = {
  conversationId: string;
  enabled: boolean;
  newestMessageId: string | undefined;
};

/** Tells the server up to which message a guest has read the chat that is on screen. */
export function useMemberReadMark({ conversationId, enabled, newestMessageId }: ReadMarkOptions) {
  const client = useQueryClient();
  const markedKey = useRef('');
  useFocusEffect(
    useCallback(() => {
      if (!enabled || !newestMessageId) return;
      const key = `${conversationId}:${newestMessageId}`;
      const mark = async () => {
        if (markedKey.current === key || appState.current() !== 'active') return;
        markedKey.current = key;
        try {
          await api.markConversationMembershipRead(conversationId, newestMessageId);
          noteThreadRead(client, conversationId);
        } catch {
          // The next visit tries again.
          if (markedKey.current === key) markedKey.current = '';
        }
      };
      const timer = setTimeout(mark, READ_AFTER_MS);
      const unsubscribe = appState.subscribe((phase) => phase === 'active' && void mark());
      return () => {
        clearTimeout(timer);
        unsubscribe();
      };
    }, [client, conversationId, enabled, newestMessageId]),
  );
}
