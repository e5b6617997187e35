/*
 * Gives a screen the model and effort of a conversation, or of the account if there is no id, and
 * a function to change them. A choice not yet saved comes first, then the conversation's saved
 * selection, then the account's default. Choices for a conversation wait in local state until the
 * saved data agrees or the save fails, while choices for the account go straight into the query
 * cache.
 */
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
  /**
   * Also false until the conversation's record has loaded.
   */
  isBotChat: boolean;
  choose(model: string, effort: string): void;
};

/**
 * The id is kept with the choice, so that a choice for one conversation isn't shown after the hook
 * is given another.
 */
type Pending = { conversationId: string; selection: ChatSelection };

/** Model and effort of a chat for other screens. Without an id, the account's default. */
export function useChatSelection(conversationId?: string | null, enabled = true): UsedSelection {
  const { user } = useAuth();
  const client = useQueryClient();
  // Null, undefined and blank ids all become an empty string, which stands for the account's
  // default.
  const id = (conversationId ?? '').trim();
  const isEnabled = enabled && user !== null;
  const record = useQuery({
    queryKey: conversationKey(id),
    queryFn: () => api.getConversation(id, { throwOnError: true }),
    enabled: isEnabled && id !== '',
  });
  // Never fetches by itself, but reads the list if it is already cached and follows its changes.
  const threads = useQuery({ ...threadsQuery, enabled: false });
  const accountDefault = useQuery({
    queryKey: defaultSelectionKey(user?.id ?? ''),
    queryFn: readDefaultSelection,
    enabled: isEnabled,
    refetchOnMount: 'always',
    staleTime: 0,
  });

  const [choice, setChoice] = useState<Pending | null>(null);
  // A save that fails late needs the choice of that moment, whereas the state it captured belongs
  // to an older render.
  const latestChoice = useRef<Pending | null>(null);
  const chosen = choice?.conversationId === id ? choice.selection : null;
  const savedSelection = id ? selectionIn([record.data, threadIn(threads.data, id)]) : null;
  // Once the saved record contains the choice, the record counts: it also gets choices from other devices.
  const isSaved = chosen !== null && sameSelection(savedSelection, chosen);
  useEffect(() => {
    if (isSaved) setChoice(null);
  }, [isSaved]);

  // No earlier value is kept for a refusal. The default is marked as outdated instead, so that it
  // is loaded again from the server.
  const chooseDefault = async (selection: ChatSelection) => {
    const queryKey = defaultSelectionKey(user?.id ?? '');
    await showAnswer(client, queryKey, selection);
    await api
      .updateChatSelection(selection.model, selection.effort)
      .catch(() => client.invalidateQueries({ queryKey }));
  };
  const chooseForChat = async (selection: ChatSelection) => {
    // Compared by identity below, so even two equal choices stay distinct. After 'low' and then
    // 'max', a refusal of 'low' leaves 'max' in place.
    const pending = { conversationId: id, selection };
    latestChoice.current = pending;
    setChoice(pending);
    await saveSelection(id, selection).catch(() => {
      if (latestChoice.current === pending) setChoice(null);
    });
  };

  const selection =
    chosen ??
    savedSelection ??
    accountDefault.data ??
    (user ? knownDefaultSelection(user) : normalizeSelection({}));
  // `isFetched` is also true after a failed request, so a conversation that can't be loaded still
  // counts as settled, with the fallback shown.
  return {
    ...selection,
    settled:
      chosen !== null ||
      savedSelection !== null ||
      (id ? record.isFetched : accountDefault.isFetchedAfterMount),
    isBotChat: record.data?.kind === 'bot_dm' || record.data?.kind === 'bot_group',
    choose(model, effort) {
      // Normalized before use, so that the choice shown, the one sent and the one compared with
      // the saved data are the same.
      const selection = normalizeSelection({ model, effort });
      void (id ? chooseForChat(selection) : chooseDefault(selection));
    },
  };
}
