import type { ResumeBase } from '@/api/endpoints/chat/resumeProofs';
import type { TurnCost } from '@/usage/credits/turnCost';
import type { SteerPoint } from './steerPoints';
import type { PlanItem } from './streamEvents';
import type { ToolRow } from './toolRows';

/** What has come of one reply. The rows of a transcript hold it, and so does what the account knows of the reply. */
export type ReplyContent = {
  text?: string;
  /** Where messages of the user entered it. */
  steers?: readonly SteerPoint[];
  thinking?: string;
  /** Seconds. */
  thinkingDuration?: number;
  thinkingTruncated?: boolean;
  thinkingRunning?: boolean;
  plan?: readonly PlanItem[];
  tools?: readonly ToolRow[];
  /** Waits for its first content. */
  pending?: boolean;
  modelStatus?: string | null;
  compacting?: boolean;
  turnCost?: TurnCost;
  /** Seconds; only of a reply whose turn has ended. */
  turnDuration?: number;
};

/** A reply that has left the transcript, with all that there was to see of it. */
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

/** Nothing is thought about or prepared, and nothing is waited for. */
export const AT_REST = {
  pending: false,
  thinkingRunning: false,
  modelStatus: null,
  compacting: false,
} as const;

/** What is known of the reply: the server need not send it again. */
export const resumeBaseOf = ({ text = '', thinking = '', tools = [] }: ReplyContent): ResumeBase => ({
  text,
  thinking,
  tools,
});

/** The reply as it stands once nothing of it runs any more. Steps that still seemed to run were `broken` off. */
export function settledReply<Reply extends ReplyContent>(
  reply: Reply,
  broken: 'unknown' | 'cancelled' = 'unknown',
): Reply {
  const { tools, pending, thinkingRunning, modelStatus, compacting } = reply;
  const isRunning = tools?.some(({ status }) => status === 'running');
  if (!isRunning && !pending && !thinkingRunning && !modelStatus && !compacting) return reply;
  const ended = tools?.map((tool) => (tool.status === 'running' ? { ...tool, status: broken } : tool));
  return { ...reply, ...AT_REST, ...(isRunning && { tools: ended }) };
}
