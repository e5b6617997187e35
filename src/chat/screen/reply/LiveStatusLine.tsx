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
const LONGEST_DELAY_MS = 60_000;

/** After an added message, the reply continues in a new row, whose time is later than the reply's start. */
function useReplyStart(at: ChatRow['at']): number | undefined {
  const chat = useChat();
  const id = chat.conversationId.use();
  const startedAt = activityStore.use(({ activities }) => {
    const activity = activities.get(id);
    return activity?.isStreaming ? activity.startedAt : null;
  });
  const rowTime = timestampMillis(at);
  if (typeof startedAt !== 'number') return Number.isNaN(rowTime) ? undefined : rowTime;
  const start = timestampMillis(startedAt);
  return rowTime <= start && rowTime >= start - LONGEST_DELAY_MS ? rowTime : start;
}

type LiveStatusLineProps = { row: ChatRow; replyKey: string; steps: PlacedSteps; showsThinking: boolean };

export function LiveStatusLine({ row, replyKey, steps, showsThinking }: LiveStatusLineProps) {
  const wording = useStepWording();
  const waitsForOwnerText = useWaitsForOwnerText();
  const thinking = row.thinking ?? '';
  const lengthAtPause = useRef(0);
  if (!row.thinkingRunning) lengthAtPause.current = thinking.length;

  const status = replyStatus(
    {
      ...steps,
      replyKey,
      text: row.text ?? '',
      earlierRows: getToolActivityRows(row.earlierTools),
      thinking,
      thinkingRunning: row.thinkingRunning,
      newThoughts: showsThinking ? '' : thinking.slice(lengthAtPause.current),
      compacting: row.compacting,
      modelStatus: row.modelStatus,
    },
    wording,
  );
  const shown = waitsForOwnerText ? { label: waitsForOwnerText } : status;
  return <LiveStatus {...shown} since={useReplyStart(row.at)} />;
}
