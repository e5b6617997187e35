import type { ToolRow } from '@/conversations/reply/toolRows';
import { backgroundStepLabel, liveStepLabel } from '../labels/runningLabel';
import type { StepWording } from '../labels/stepWording';
import { nestToolRows, type ToolRowGroup } from '../rows/toolRowGroups';
import { thinkingTitle } from '../thinking/thinkingSteps';
import { thinkingVerb, thoughtMatchesUi } from '../thinking/thinkingVerb';

type Rows = readonly ToolRow[];

export type ReplyProgress = {
  replyKey: string;
  text: string;
  rows: Rows;
  groups: readonly ToolRowGroup[];
  /** Steps from earlier parts of the same reply. */
  earlierRows?: Rows;
  thinking?: string | null;
  thinkingRunning?: boolean;
  /**
   * Thoughts since the last time the thinking began. Left out while the thinking is unfolded, because the
   * user reads it there.
   */
  newThoughts?: string;
  compacting?: boolean;
  modelStatus?: string | null;
};

const lastRunning = (rows: Rows) => nestToolRows(rows).top.findLast(({ status }) => status === 'running');

/** `label` is "" when the list of steps already says the same. */
export function replyStatus(
  reply: ReplyProgress,
  wording: StepWording,
): { label: string; thinking: boolean } {
  const { text, rows, groups, earlierRows = [] } = reply;
  const { t, language } = wording;
  if (reply.compacting) return { label: t('chat.compactingContext'), thinking: false };

  const lastGroup = groups.at(-1);
  const hasTextAfterSteps = text.slice(lastGroup?.offset ?? 0).trim() !== '';
  const current = lastRunning(rows);
  const isCurrentLast = current === nestToolRows(rows).top.at(-1) && !hasTextAfterSteps;
  // Without groups, the steps have no place in the text, so no text can follow them.
  if (current && (isCurrentLast || !lastGroup)) {
    const { top } = nestToolRows(lastGroup?.tools ?? rows);
    // Until one of its steps has finished, the folded list shows the same label.
    const isShownAbove = top.every(({ status }) => status === 'running');
    return { label: isShownAbove ? '' : liveStepLabel(current, wording), thinking: false };
  }

  const backgroundStep = current ?? lastRunning(earlierRows);
  const hasNothingToShow = !text && !rows.length && (!reply.thinking || Boolean(reply.modelStatus));
  if (reply.thinkingRunning || hasNothingToShow || (!hasTextAfterSteps && !backgroundStep)) {
    const title = reply.thinkingRunning ? thinkingTitle(reply.newThoughts, true) : '';
    const isReadable = title && thoughtMatchesUi(title, language);
    return { label: isReadable ? title : thinkingVerb(t, reply.replyKey), thinking: true };
  }
  return { label: backgroundStep ? backgroundStepLabel(backgroundStep, wording) : '', thinking: false };
}
