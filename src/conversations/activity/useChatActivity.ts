import { useMemo } from 'react';
import { activityStore, type ChatActivity, type ChatActivitySnapshot } from './activityStore';

export const useStreamingConversationIds = (): ReadonlySet<string> =>
  activityStore.use(({ streamingIds }) => streamingIds);

const lifecycleOf = (activity: ChatActivity) => [
  activity.sessionId,
  activity.phase,
  activity.runLocation,
  activity.lastUserMessage?.id,
  activity.rootUserMessageId,
  activity.assistantMessageId,
];

export function sameLifecycle(a: ChatActivity | undefined, b: ChatActivity | undefined): boolean {
  if (!a || !b) return a === b;
  const values = lifecycleOf(b);
  return lifecycleOf(a).every((value, index) => (value ?? '') === (values[index] ?? ''));
}

/**
 * Changes only when the turn starts, changes phase or ends, so that streamed text doesn't render the screen
 * again.
 */
export function useConversationActivityLifecycle(conversationId: string): ChatActivity | undefined {
  const select = useMemo(() => {
    let last: ChatActivity | undefined;
    return ({ activities }: ChatActivitySnapshot) => {
      const activity = activities.get(conversationId);
      if (!sameLifecycle(last, activity)) last = activity;
      return last;
    };
  }, [conversationId]);
  return activityStore.use(select);
}
