/*
 * Merges a snapshot of a running reply into its row. withReplyState applies the steps first, then
 * the plan and the text, and last the thinking state, which has the final say on whether the row
 * is pending. Parts that the snapshot leaves out mostly stay as they were on the row.
 */
import { replaceEqualDeep } from '@tanstack/react-query';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { normalizeLiveTools } from '@/conversations/transcript/liveTools';
import {
  normalizeSteers,
  replyTextWithSteers,
  type SteerPoint,
  sameSteers,
} from '@/conversations/transcript/steerPoints';
import type { ToolRow } from '@/conversations/transcript/toolRows';
import type { TurnState } from '@/conversations/turns/streamEvents';

type Steers = readonly unknown[] | null | undefined;

/** Nothing is thought about or prepared any more. */
export const AT_WORK_NO_MORE = { thinkingRunning: false, compacting: false, modelStatus: null } as const;

const withSteers = (row: ChatRow, steers: readonly SteerPoint[] | undefined): ChatRow =>
  sameSteers(row.steers, steers) ? row : { ...row, steers };

/** The row with a whole text of its reply. What is shown already never gets shorter. */
export function setAssistantText(row: ChatRow, text: string, steers?: Steers): ChatRow {
  const given = { text, steers: normalizeSteers(steers) };
  // With "Boats and harbours" shown (18 characters) and "Boats" given (5), the text stays and only
  // the steers are brought up to date. Equal lengths take the path below.
  if ((row.text ?? '').length > text.length) return withSteers(row, replyTextWithSteers(row, given).steers);
  return {
    ...row,
    ...replyTextWithSteers(given, row, Array.isArray(steers)),
    pending: text === '',
    ...AT_WORK_NO_MORE,
  };
}

/** The row with these steps: known ones keep their places. */
export function seedTools(row: ChatRow, tools: readonly ToolRow[] | undefined): ChatRow {
  if (!tools?.length) return row;
  const merged = new Map((row.tools ?? []).map((tool) => [tool.id, tool]));
  // A known id keeps its position in the map, and fields that the new step lacks survive from the
  // old one; new ids go to the end.
  for (const tool of tools) merged.set(tool.id, { ...merged.get(tool.id), ...tool });
  // Steps that stayed the same aren't drawn again.
  const next = replaceEqualDeep(row.tools, [...merged.values()]);
  return next === row.tools ? row : { ...row, tools: next };
}

function seedThinking(row: ChatRow, state: TurnState): ChatRow {
  const { thinking_summary: summary, thinking_duration: duration, partial_content: text } = state;
  // If the state doesn't say whether it is thinking, a missing or empty text counts as working.
  // Compaction counts as working even with text, but a complete reply overrides both.
  const isWorking = state.compaction_active === true || (state.thinking_active ?? !text);
  const running = state.reply_complete !== true && isWorking;
  return {
    ...row,
    ...(typeof summary === 'string' && { thinking: summary, thinkingTruncated: false }),
    ...(typeof duration === 'number' && { thinkingDuration: Math.max(0, duration) }),
    thinkingRunning: running,
    compacting: state.compaction_active === true,
    modelStatus: (running && state.model_status) || null,
    pending: running,
  };
}

/** The row with all that a state of its reply tells. */
export function withReplyState(row: ChatRow, state: TurnState): ChatRow {
  const { partial_content: text, steers, plan } = state;
  // An empty text counts only if it comes with a list of steers; otherwise it would say nothing
  // new about the row.
  const told = typeof text === 'string' && (text !== '' || Array.isArray(steers));
  const seeded = seedTools(row, normalizeLiveTools(state.tool_calls, state.current_tool));
  const planned = plan?.length ? { ...seeded, plan } : seeded;
  return seedThinking(told ? setAssistantText(planned, text, steers) : planned, state);
}
