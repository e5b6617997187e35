import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import type { ReplyContent } from '@/conversations/reply/replyContent';
import type { ToolRow } from '@/conversations/reply/toolRows';
import type { MessageBadges, MessageMetadata } from '@/conversations/transcript/messageMetadata';

export type ReplyErrorKind =
  | 'reply'
  | 'network'
  | 'balance'
  | 'device'
  // The chat can't continue in the app's current region, or only with the user's consent.
  | 'site'
  | 'site_consent'
  | 'model_busy'
  | 'account_switched'
  | 'attachment_unsupported'
  | 'attachment_unreadable';

export type ChatRow = MessageBadges &
  ReplyContent & {
    /** The id of the saved message, or one that was made on this device. */
    id: string;
    /** The id in the server's database, beside the one given by the sender. */
    dbId?: string;
    role: 'user' | 'assistant';
    at?: string | number;
    /** Set if the row was made from a saved message. All other rows are live. */
    persisted?: boolean;
    importedHistory?: boolean;
    metadata?: MessageMetadata;
    attachments?: readonly AttachmentBlock[];

    // Only for messages of the user:
    /** The author, in a chat with several people. */
    author?: { user_id: string; name?: string; username?: string | null; avatar?: string | null };

    // Only for replies:
    feedback?: 'up' | 'down';
    interrupted?: boolean;
    errored?: boolean;
    errorKind?: ReplyErrorKind;
    errorMessage?: string;

    // Set only for display, where a reply is split at messages that were added to it:
    /** Whether the message waits to be added to the running reply. */
    steerWaiting?: boolean;
    /** The id of the reply of which this is an earlier part. */
    segmentOf?: string;
    /** Steps of earlier parts, while one of them is running. */
    earlierTools?: readonly ToolRow[];
  };
