import { useMemo } from 'react';
import { activityStore, type ChatActivity, type ChatActivitySnapshot } from './activityStore';

/** The conversations that await or receive a reply. */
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

/** Neither has taken a step that the other hasn't: at most text has arrived. */
export function sameLifecycle(a: ChatActivity | undefined, b: ChatActivity | undefined): boolean {
  if (!a || !b) return a === b;
  const values = lifecycleOf(b);
  return lifecycleOf(a).every((value, index) => (value ?? '') === (values[index] ?? ''));
}

/** The activity as it was when its turn last took a step: a screen that uses it sleeps while text arrives. */
export function useConversationActivityLifecycle(conversationId: string): ChatActivity | undefined {
  const select = useMemo(() => {
    let held: ChatActivity | undefined;
    return ({ activities }: ChatActivitySnapshot) => {
      const activity = activities.get(conversationId);
      if (!sameLifecycle(held, activity)) held = activity;
      return held;
    };
  }, [conversationId]);
  return activityStore.use(select);
}
