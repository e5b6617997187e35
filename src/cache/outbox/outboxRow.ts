import type { LocalDevice } from '@/api/endpoints/devices/computers';
import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import type { MessageParts } from '@/composer/drafts/draft';
import type { OldReply } from '@/conversations/reply/replyContent';
import { isRecord } from '@/lib/isRecord';

const STATUSES = ['queued', 'sending', 'unconfirmed', 'failed', 'editing'] as const;

/**
 * - `queued`: waits to be sent
 * - `sending`: a send is under way
 * - `unconfirmed`: it may or may not have reached the server
 * - `failed`: it did not go through
 * - `editing`: its content is back in the composer
 */
type OutboxStatus = (typeof STATUSES)[number];

/**
 * A message that the server hasn't confirmed yet. `text` is what the user wrote, without the markup that is
 * added when it is sent.
 */
export type OutboxRow = MessageParts & {
  /** Generated on the device. A retry uses the same id, so that the server stores the message once. */
  readonly id: string;
  readonly status: OutboxStatus;
  /** Set while the message is being edited, which may be cancelled. */
  readonly statusBeforeEdit?: OutboxStatus;
  /** Its files, after they were uploaded. */
  readonly blocks?: readonly AttachmentBlock[];
  /** The computer on which the reply works. */
  readonly localDevice: LocalDevice | null;
  readonly selection: { readonly model: string; readonly effort: string };
  /** Waits for the end of the running reply instead of being added to it. */
  readonly afterTurn?: boolean;
  /** The server has deleted the earlier reply to this question. It stays visible until the new reply begins. */
  readonly oldReply?: OldReply;
  /** The id of the message that this one replaces. The server may or may not have the old one. */
  readonly replaces?: string;
  /**
   * The chat went on while it wasn't known whether this message had arrived, so it is only sent again if the
   * user taps.
   */
  readonly overtaken?: boolean;
  /** The user has to edit the message before it can be sent. */
  readonly restoreBlocked?: boolean;
};

export const isOutboxRow = (value: unknown): value is OutboxRow =>
  isRecord(value) &&
  typeof value.id === 'string' &&
  STATUSES.some((status) => status === value.status) &&
  typeof value.text === 'string' &&
  Array.isArray(value.files) &&
  value.files.every((file) => isRecord(file) && typeof file.uri === 'string');
