import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import type { ReplyContent } from '@/conversations/reply/replyContent';
import type { ToolRow } from '@/conversations/reply/toolRows';
import type { MessageBadges, MessageMetadata } from '@/conversations/transcript/messageMetadata';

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
export type ChatRow = MessageBadges &
  ReplyContent & {
    /** Id of the saved message, or one made on this device. */
    id: string;
    /** Id of the stored row, beside the id that the sender gave. */
    dbId?: string;
    role: 'user' | 'assistant';
    at?: string | number;
    /** Made from a saved message; any other row is live. */
    persisted?: boolean;
    /** From a chat that was brought in from another service. */
    importedHistory?: boolean;
    metadata?: MessageMetadata;
    attachments?: readonly AttachmentBlock[];

    // Messages of the user
    /** Who wrote it, in a chat of several people. */
    author?: { user_id: string; name?: string; username?: string | null; avatar?: string | null };

    // Replies, beside their content
    feedback?: 'up' | 'down';
    interrupted?: boolean;
    errored?: boolean;
    errorKind?: ReplyErrorKind;
    errorMessage?: string;

    // Set only for display, where a reply is cut at the messages that entered it
    /** The user message waits to enter the running reply. */
    steerWaiting?: boolean;
    /** The reply of which this is an earlier piece. */
    segmentOf?: string;
    /** Steps of earlier pieces, while one of them runs. */
    earlierTools?: readonly ToolRow[];
  };
