/*
 * Creates the server conversation for a new chat and removes conversations that turn out to be
 * unused. The timer, a network reconnect, the app becoming active and a manual retry all emit the
 * same per-chat event, which starts the next attempt. Success hands the id to the chat's
 * parameters; a permanent refusal stops the automatic retries.
 */
import { api } from '@/api/api';
import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { ApiError, isTemporaryStatus } from '@/api/request/apiError';
import { queryClient } from '@/cache/queryClient';
import type { OpenChat } from '@/chat/openChat';
import { isChatUserSignedIn, isNewChat, tempRequested } from '@/chat/state/chatIdentity';
import { perChat } from '@/chat/state/perChat';
import { t } from '@/i18n/translation';
import { createEvent } from '@/lib/event';
import { appState } from '@/platform/system/appState';

const FIRST_RETRY_MS = 1000;
const LONGEST_RETRY_MS = 30_000;

/**
 * Errors that aren't an ApiError count as temporary and are retried.
 */
const isPermanent = (error: unknown) => error instanceof ApiError && !isTemporaryStatus(error.status);

/** Asks the server first: another device may have written in the chat. */
export async function deleteUnusedChat(conversationId: string) {
  try {
    // One message is enough to keep the chat. If this check fails, nothing is deleted.
    const { messages } = await api.getMessagesPage(conversationId, 1, 1);
    if (!messages.length) await api.deleteUnusedConversation(conversationId);
  } catch {
    // The empty chat stays in the list.
  }
  await queryClient.invalidateQueries({ queryKey: ['threads'] });
}

/** The attempts to create the conversation. `retry` starts the next one. */
const creations = perChat(() => ({ isRunning: false, failures: 0, retry: createEvent() }));

export function retryCreation(chat: OpenChat) {
  const creation = creations(chat);
  if (creation.isRunning) return;
  // The count starts over, so if this attempt fails too, the next wait is 1 second again.
  creation.failures = 0;
  creation.retry.emit();
}

/** Creates the conversation of a new chat as soon as it opens, and retries until that has worked. */
export function createNewConversation(chat: OpenChat): (() => void) | undefined {
  if (!isNewChat(chat)) return undefined;
  let isOver = false;
  let stopWaiting = () => {};

  const creation = creations(chat);
  const tryAgain = creation.retry.emit;
  function retryLater() {
    // Waits double from 1 second: the fifth failure gives 16 seconds, and from the sixth on 32 is
    // cut to 30. The inner limit keeps the exponent from growing further.
    const ms = Math.min(LONGEST_RETRY_MS, FIRST_RETRY_MS * 2 ** Math.min(creation.failures - 1, 5));
    const timer = setTimeout(tryAgain, ms);
    const stops = [
      subscribeNetworkReconnect(tryAgain),
      appState.subscribe((phase) => phase === 'active' && tryAgain()),
    ];
    stopWaiting = () => {
      clearTimeout(timer);
      for (const stop of stops) stop();
    };
  }

  async function create() {
    // Whichever trigger comes first ends the wait, so the timer and the listeners left over from
    // it can't start another attempt.
    stopWaiting();
    if (creation.isRunning) return;
    creation.isRunning = true;
    chat.createFailed.set(false);
    const isTemporary = tempRequested(chat);
    try {
      const { id } = isTemporary
        ? await api.createConversation('', chat.parameters.get().project)
        : await api.mainConversation();
      if (isOver || !isChatUserSignedIn(chat)) {
        // The chat was left or its user signed out during the request. Only a conversation just
        // created for it is removed; the main chat must stay.
        if (isTemporary) void deleteUnusedChat(id);
        return;
      }
      chat.createdHere.set(true);
      creation.failures = 0;
      chat.surroundings.setParameters({ id });
    } catch (error) {
      if (isOver) return;
      if (isPermanent(error)) {
        chat.createFailed.set(true);
        chat.surroundings.toast.show(t('conversations.createFailed'), 'error');
        return;
      }
      creation.failures += 1;
      retryLater();
    } finally {
      // Also runs after the early returns; otherwise isRunning would block later attempts,
      // including a manual retry.
      creation.isRunning = false;
    }
  }

  void create();
  const stopListening = creation.retry.subscribe(create);
  return () => {
    isOver = true;
    stopWaiting();
    stopListening();
  };
}
