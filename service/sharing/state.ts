import { randomUUID } from 'node:crypto';
import { ANNA, BEN } from '../account/seededAccounts';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import type { Message } from '../chats/state';
import { DAY, serverTime } from '../core/time';
import { seededFileId } from '../files/state';
import { sharedMessage } from './seedMessage';

type Grant = { accountId: string; at: string };

export type Access = {
  visibility: 'private' | 'users' | 'link';
  password: string | null;
  allowsPassword: boolean;
  grants: Grant[];
  /** The version that others see; null: the latest. */
  pinnedVersion: string | null;
  /** Keys given for the right password. A new password or visibility revokes them. */
  unlocks: string[];
};

type SharedItem = Access & {
  token: string;
  ownerId: string;
  title: string;
};

type FolderItem = { name: string; type: 'file' | 'folder' };

export type SharedFile = SharedItem & {
  kind: 'file';
  fileId: string;
  /** Set for a folder. */
  items?: readonly FolderItem[];
};

export type SharedChat = SharedItem & {
  kind: 'chat';
  conversationId: string;
  /** Null: the whole chat. */
  messageId: string | null;
  takenAt: string;
  messages: Message[];
};

/** Small apps store their access themselves. */
export type Share = SharedFile | SharedChat;

type SharingState = { shares: Share[] };

export const privateAccess = (): Access => ({
  visibility: 'private',
  password: null,
  allowsPassword: true,
  grants: [],
  pinnedVersion: null,
  unlocks: [],
});

export const newFileShare = (
  given: Pick<SharedFile, 'fileId' | 'ownerId' | 'title'> & Partial<SharedFile>,
): SharedFile => ({ kind: 'file', token: randomUUID(), ...privateAccess(), ...given });

export const newChatShare = (
  given: Pick<SharedChat, 'conversationId' | 'ownerId' | 'title' | 'messages'> & Partial<SharedChat>,
): SharedChat => ({
  kind: 'chat',
  token: randomUUID(),
  messageId: null,
  takenAt: serverTime(),
  ...privateAccess(),
  ...given,
});

const seededToken = (number: number) => `b9000000-0000-4000-8000-${String(number).padStart(12, '0')}`;
const toAnna = (days: number): Grant[] => [{ accountId: ANNA, at: serverTime(Date.now() - days * DAY) }];

export const seedSharing = (): SharingState => ({
  shares: [
    newFileShare({
      token: seededToken(1),
      fileId: seededFileId(50),
      ownerId: BEN,
      title: 'poster.jpg',
      visibility: 'link',
      grants: toAnna(2),
    }),
    newChatShare({
      token: seededToken(2),
      conversationId: SEEDED_CHATS.guest,
      ownerId: BEN,
      title: 'Route through the Alps',
      visibility: 'users',
      grants: toAnna(6),
      messages: [
        sharedMessage(true, 'Four days on foot, please.', 1),
        sharedMessage(false, 'Day one: up. Day two and three: along the ridge. Day four: down.', 2),
      ],
    }),
    // Its file is deleted, so the link is dead.
    newFileShare({
      token: seededToken(3),
      fileId: seededFileId(51),
      ownerId: BEN,
      title: 'Minutes of the last meeting.pdf',
      visibility: 'users',
      grants: toAnna(70),
    }),
    newFileShare({
      token: seededToken(4),
      fileId: seededFileId(1),
      ownerId: ANNA,
      title: 'report.pdf',
      visibility: 'link',
    }),
  ],
});
