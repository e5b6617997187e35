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
export type OutboxStatus = (typeof STATUSES)[number];

/** A message that is not yet known to be on the server. Its text is without the markup that sending adds. */
export type OutboxRow = MessageParts & {
  /** The client's id of the message: a retry goes out under the same one. */
  readonly id: string;
  readonly status: OutboxStatus;
  /** Files that are at the server already: the message was sent before. */
  readonly blocks?: readonly AttachmentBlock[];
  /** The computer on which the reply's tools run. */
  readonly localDevice: LocalDevice | null;
  readonly selection: { readonly model: string; readonly effort: string };
  /** Waits for the running reply to end. */
  readonly afterTurn?: boolean;
  /** What the question was answered with before. The server has let go of it, and nothing has taken its place. */
  readonly oldReply?: OldReply;
  /** It takes the place of the message of this id, and nobody could tell whether the server has that one. */
  readonly replaces?: string;
  /** While nobody knew whether it had arrived, the chat went on: only a tap sends it now. */
  readonly overtaken?: boolean;
  /** Has to be edited before it may go out. */
  readonly restoreBlocked?: boolean;
};

/** A stored row that a chat can show and send. */
export const isOutboxRow = (value: unknown): value is OutboxRow =>
  isRecord(value) &&
  typeof value.id === 'string' &&
  STATUSES.some((status) => status === value.status) &&
  typeof value.text === 'string' &&
  Array.isArray(value.files) &&
  value.files.every((file) => isRecord(file) && typeof file.uri === 'string');
