import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import { useAuth } from '@/auth/AuthProvider';
import { showAnswer } from '@/cache/showAnswer';
import type { ChatSelection } from '@/conversations/models/chatModels';
import {
  conversationKey,
  defaultSelectionKey,
  knownDefaultSelection,
  normalizeSelection,
  readDefaultSelection,
  sameSelection,
  saveSelection,
  selectionIn,
} from '@/conversations/threads/chatSelections';
import { threadIn } from '@/conversations/threads/threadIn';
import { threadsQuery } from '@/conversations/threads/threadsQuery';

type UsedSelection = ChatSelection & {
  /** False while the model isn't loaded yet and only a guess. */
  settled: boolean;
  bot: boolean;
  choose(model: string, effort: string): void;
};

type Pending = { conversationId: string; selection: ChatSelection };

export function useChatSelection(conversationId?: string | null, enabled = true): UsedSelection {
  const { user } = useAuth();
  const client = useQueryClient();
  const id = (conversationId ?? '').trim();
  const isAsking = enabled && user !== null;
  const record = useQuery({
    queryKey: conversationKey(id),
    queryFn: () => api.getConversation(id, { throwOnError: true }),
    enabled: isAsking && id !== '',
  });
  const threads = useQuery({ ...threadsQuery, enabled: false });
  const ownDefault = useQuery({
    queryKey: defaultSelectionKey(user?.id ?? ''),
    queryFn: readDefaultSelection,
    enabled: isAsking,
    refetchOnMount: 'always',
    staleTime: 0,
  });

  const [choice, setChoice] = useState<Pending | null>(null);
  const newest = useRef<Pending | null>(null);
  const chosen = choice?.conversationId === id ? choice.selection : null;
  const own = id ? selectionIn([record.data, threadIn(threads.data, id)]) : null;
  // Once the saved record contains the choice, the record counts: it also gets choices from other devices.
  const isKnown = chosen !== null && sameSelection(own, chosen);
  useEffect(() => {
    if (isKnown) setChoice(null);
  }, [isKnown]);

  const chooseDefault = async (selection: ChatSelection) => {
    const queryKey = defaultSelectionKey(user?.id ?? '');
    await showAnswer(client, queryKey, selection);
    await api
      .updateChatSelection(selection.model, selection.effort)
      .catch(() => client.invalidateQueries({ queryKey }));
  };
  const chooseHere = async (selection: ChatSelection) => {
    const pending = { conversationId: id, selection };
    newest.current = pending;
    setChoice(pending);
    await saveSelection(id, selection).catch(() => {
      if (newest.current === pending) setChoice(null);
    });
  };

  const inForce =
    chosen ?? own ?? ownDefault.data ?? (user ? knownDefaultSelection(user) : normalizeSelection({}));
  return {
    ...inForce,
    settled: chosen !== null || own !== null || (id ? record.isFetched : ownDefault.isFetchedAfterMount),
    bot: record.data?.kind === 'bot_dm' || record.data?.kind === 'bot_group',
    choose(model, effort) {
      const selection = normalizeSelection({ model, effort });
      void (id ? chooseHere(selection) : chooseDefault(selection));
    },
  };
}
