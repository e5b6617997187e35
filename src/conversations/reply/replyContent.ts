import type { ResumeBase } from '@/api/endpoints/chat/resumeProofs';
import type { TurnCost } from '@/usage/credits/turnCost';
import type { SteerPoint } from './steerPoints';
import type { PlanItem } from './streamEvents';
import type { ToolRow } from './toolRows';

export type ReplyContent = {
  text?: string;
  /** Where the user's messages were added to the reply. */
  steers?: readonly SteerPoint[];
  thinking?: string;
  /** In seconds. */
  thinkingDuration?: number;
  thinkingTruncated?: boolean;
  thinkingRunning?: boolean;
  plan?: readonly PlanItem[];
  tools?: readonly ToolRow[];
  /** Whether the reply waits for its first text or step, or for `compacting`. */
  pending?: boolean;
  /** What the model is doing, for example "loading". */
  modelStatus?: string | null;
  /** Whether the server is summarizing earlier messages to make room. */
  compacting?: boolean;
  turnCost?: TurnCost;
  /** In seconds; set after the turn has ended. */
  turnDuration?: number;
};

/** A reply that was removed from the transcript and stays visible until the new one arrives. */
export type OldReply = ReplyContent & { readonly id: string };

export const oldReplyOf = ({
  id,
  text,
  thinking,
  thinkingDuration,
  thinkingTruncated,
  plan,
  tools,
}: OldReply): OldReply => ({ id, text, thinking, thinkingDuration, thinkingTruncated, plan, tools });

/** For a reply that is neither thinking nor waiting. */
export const NOT_WORKING = {
  pending: false,
  thinkingRunning: false,
  modelStatus: null,
  compacting: false,
} as const;

/** What is already known of the reply, so that the server sends only the rest. */
export const resumeBaseOf = ({ text = '', thinking = '', tools = [] }: ReplyContent): ResumeBase => ({
  text,
  thinking,
  tools,
});

/** The reply after its end. Steps that were still running get the status `statusOfRunning`. */
export function settledReply<Reply extends ReplyContent>(
  reply: Reply,
  statusOfRunning: 'unknown' | 'cancelled' = 'unknown',
): Reply {
  const { tools, pending, thinkingRunning, modelStatus, compacting } = reply;
  const hasRunningStep = tools?.some(({ status }) => status === 'running');
  if (!hasRunningStep && !pending && !thinkingRunning && !modelStatus && !compacting) return reply;
  const ended = tools?.map((tool) =>
    tool.status === 'running' ? { ...tool, status: statusOfRunning } : tool,
  );
  return { ...reply, ...NOT_WORKING, ...(hasRunningStep && { tools: ended }) };
}
