import { useMemo } from 'react';
import { withBuildCost } from '@/chat/replies/buildJobs';
import { useChat } from '@/chat/state/ChatContext';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import type { TurnCost } from '@/usage/credits/turnCost';

/** The cost of a reply with the apps and files that it has built. */
export function useTotalCost({ id, turnCost: cost }: ChatRow): TurnCost | undefined {
  const builds = useChat().endedBuilds.use((all) => all.get(id));
  return useMemo(() => builds?.reduce(withBuildCost, cost) ?? cost, [builds, cost]);
}
