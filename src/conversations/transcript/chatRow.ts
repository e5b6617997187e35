import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import type { MessageBadges, MessageMetadata } from '@/conversations/transcript/messageMetadata';
import type { SteerPoint } from '@/conversations/transcript/steerPoints';
import type { ToolRow } from '@/conversations/transcript/toolRows';
import type { PlanItem } from '@/conversations/turns/streamEvents';
import type { TurnCost } from '@/usage/credits/turnCost';

export type ReplyErrorKind =
  | 'reply'
  | 'network'
  | 'balance'
  | 'device'
  | 'site'
  | 'site_consent'
  | 'model_busy'
  | 'account_switched'
  | 'attachment_unsupported'
  | 'attachment_unreadable';

/** One row of a transcript: a message of the user, or a reply as far as it is known. */
export type ChatRow = MessageBadges & {
  /** Id of the saved message, or one made on this device. */
  id: string;
  /** Id of the stored row, beside the id that the sender gave. */
  dbId?: string;
  role: 'user' | 'assistant';
  text?: string;
  at?: string | number;
  /** Made from a saved message; any other row is live. */
  persisted?: boolean;
  /** From a chat that was brought in from another service. */
  importedHistory?: boolean;
  metadata?: MessageMetadata & { browser_teach?: unknown };
  attachments?: readonly AttachmentBlock[];

  // Messages of the user
  /** Who wrote it, in a chat of several people. */
  author?: { user_id: string; name?: string; avatar?: string | null };

  // Replies
  thinking?: string;
  /** Seconds. */
  thinkingDuration?: number;
  thinkingTruncated?: boolean;
  thinkingRunning?: boolean;
  plan?: readonly PlanItem[];
  tools?: readonly ToolRow[];
  steers?: readonly SteerPoint[];
  turnCost?: TurnCost;
  /** Seconds; only on a saved reply whose turn has ended. */
  turnDuration?: number;
  feedback?: 'up' | 'down';
  interrupted?: boolean;
  errored?: boolean;
  errorKind?: ReplyErrorKind;
  errorMessage?: string;
  /** Waits for its first content. */
  pending?: boolean;
  modelStatus?: string | null;
  compacting?: boolean;

  // Set only for display, where a reply is cut at the messages that entered it
  /** The user message waits to enter the running reply. */
  steerWaiting?: boolean;
  /** The reply of which this is an earlier piece. */
  segmentOf?: string;
  /** Steps of earlier pieces, while one of them runs. */
  earlierTools?: readonly ToolRow[];
};
