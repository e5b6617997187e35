/*
 * Gathers the steps, text and thoughts of a running reply, has `replyStatus` derive the present
 * state from them, and shows it with its starting time.
 */
import { useRef } from 'react';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { timestampMillis } from '@/lib/timestamps';
import { useStepWording } from '@/render/steps/labels/stepWording';
import { getToolActivityRows } from '@/render/steps/rows/toolRows';
import { LiveStatus } from '@/render/steps/status/LiveStatus';
import { replyStatus } from '@/render/steps/status/replyStatus';
import type { PlacedSteps } from './placedSteps';

type LiveStatusLineProps = { row: ChatRow; replyKey: string; steps: PlacedSteps; thoughtsShow: boolean };

/** What happens now, under a running reply. */
export function LiveStatusLine({ row, replyKey, steps, thoughtsShow }: LiveStatusLineProps) {
  const wording = useStepWording();
  const thinking = row.thinking ?? '';
  // The title tells what is being thought now, not what was thought before the last pause.
  const pausedAt = useRef(0);
  // The mark follows the end of the thoughts while none are running, and stands still once they
  // run. If 120 characters are there when thinking resumes, `slice(120)` gives only what has been
  // added since. If thinking already runs at the first render, the mark is 0 and all thoughts
  // count as new.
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
  // An unreadable time gives NaN and is passed on as undefined.
  const since = timestampMillis(row.at);
  return <LiveStatus {...status} since={Number.isNaN(since) ? undefined : since} />;
}
