import { useRef } from 'react';
import { useWaitsForOwnerText } from '@/chat/replies/useWaitsForOwnerText';
import { useChat } from '@/chat/state/ChatContext';
import type { PlacedSteps } from '@/chat/transcript/placedSteps';
import { activityStore } from '@/conversations/activity/activityStore';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { timestampMillis } from '@/lib/timestamps';
import { useStepWording } from '@/render/steps/labels/stepWording';
import { getToolActivityRows } from '@/render/steps/rows/toolRows';
import { LiveStatus } from '@/render/steps/status/LiveStatus';
import { replyStatus } from '@/render/steps/status/replyStatus';

/** The row's own time counts as the reply's start if it is at most this much earlier than the server's. */
const LONGEST_START_MS = 60_000;

/** After an added message, the reply continues in a new row, whose time is later than the reply's start. */
function useReplyStart(at: ChatRow['at']): number | undefined {
  const chat = useChat();
  const id = chat.conversationId.use();
  const began = activityStore.use(({ activities }) => {
    const activity = activities.get(id);
    return activity?.isStreaming ? activity.startedAt : null;
  });
  const own = timestampMillis(at);
  if (typeof began !== 'number') return Number.isNaN(own) ? undefined : own;
  const start = timestampMillis(began);
  return own <= start && own >= start - LONGEST_START_MS ? own : start;
}

type LiveStatusLineProps = { row: ChatRow; replyKey: string; steps: PlacedSteps; thoughtsShow: boolean };

export function LiveStatusLine({ row, replyKey, steps, thoughtsShow }: LiveStatusLineProps) {
  const wording = useStepWording();
  const asked = useWaitsForOwnerText();
  const thinking = row.thinking ?? '';
  const pausedAt = useRef(0);
  if (!row.thinkingRunning) pausedAt.current = thinking.length;

  const status = replyStatus(
    {
      ...steps,
      replyKey,
      text: row.text ?? '',
      earlierRows: getToolActivityRows(row.earlierTools),
      thinking,
      thinkingRunning: row.thinkingRunning,
      newThoughts: thoughtsShow ? '' : thinking.slice(pausedAt.current),
      compacting: row.compacting,
      modelStatus: row.modelStatus,
    },
    wording,
  );
  const shown = asked ? { label: asked } : status;
  return <LiveStatus {...shown} since={useReplyStart(row.at)} />;
}
