import type { LocalDevice } from '@/api/endpoints/devices/computers';
import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import type { PickedFile } from '@/composer/attachments/pickedFile';
import { isRecord } from '@/lib/isRecord';
import type { BrandLogo } from '@/ui/icons/sanitizeBrandSvg';

const STATUSES = ['queued', 'sending', 'unconfirmed', 'failed', 'editing'] as const;

/**
 * - `queued`: waits to be sent
 * - `sending`: a send is under way
 * - `unconfirmed`: it may or may not have reached the server
 * - `failed`: it did not go through
 * - `editing`: its content is back in the composer
 */
export type OutboxStatus = (typeof STATUSES)[number];

type Named = { readonly id: string; readonly name: string };

/** A message that is not yet known to be on the server. */
export type OutboxRow = {
  /** The client's id of the message: a retry goes out under the same one. */
  readonly id: string;
  readonly status: OutboxStatus;
  /** Without the markup for quotes and apps: sending adds it. */
  readonly text: string;
  readonly files: readonly PickedFile[];
  /** Files that are at the server already: the message was sent before. */
  readonly blocks?: readonly AttachmentBlock[];
  readonly replyTo: { readonly mid: string; readonly name: string; readonly text: string } | null;
  /** The app that the message asks to improve. */
  readonly pendingApp: {
    readonly id?: string;
    readonly token?: string;
    readonly title: string;
    readonly url?: string;
  } | null;
  readonly scenario: 'image' | 'video' | null;
  readonly mentionChips: readonly (Named & {
    readonly color?: string;
    readonly mono?: string;
    readonly logo?: BrandLogo | null;
  })[];
  readonly mentionBots: readonly Named[];
  readonly skill: (Named & { readonly icon?: string | null }) | null;
  /** The computer on which the reply's tools run. */
  readonly localDevice: LocalDevice | null;
  readonly selection: { readonly model: string; readonly effort: string };
  /** Waits for the running reply to end. */
  readonly afterTurn?: boolean;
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
