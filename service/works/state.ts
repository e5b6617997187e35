import { ANNA, BEN } from '../account/seededAccounts';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { DAY, serverTime } from '../core/time';
import { seededFileId } from '../files/state';

/** Something of somebody else that an account may see. */
export type Grant = {
  accountId: string;
  ownerId: string;
  kind: 'file' | 'chat';
  resourceId: string;
  title: string;
  mime?: string;
  grantedAt: string;
  /** None: its link is dead. */
  token: string | null;
};

export type WorksState = {
  /** When an account last opened a file of its library. */
  opened: { accountId: string; fileId: string; at: string }[];
  grants: Grant[];
};

const shared = (
  days: number,
  given: Pick<Grant, 'kind' | 'resourceId' | 'title' | 'token'> & Partial<Grant>,
): Grant => ({
  accountId: ANNA,
  ownerId: BEN,
  grantedAt: serverTime(Date.now() - days * DAY),
  ...given,
});

export const seedWorks = (): WorksState => ({
  opened: [],
  grants: [
    shared(2, {
      kind: 'file',
      resourceId: seededFileId(50),
      title: 'poster.jpg',
      mime: 'image/jpeg',
      token: 'b9000000-0000-4000-8000-000000000001',
    }),
    shared(6, {
      kind: 'chat',
      resourceId: SEEDED_CHATS.guest,
      title: 'Route through the Alps',
      token: 'b9000000-0000-4000-8000-000000000002',
    }),
    shared(70, {
      kind: 'file',
      resourceId: seededFileId(51),
      title: 'Minutes of the last meeting',
      mime: 'application/pdf',
      token: null,
    }),
  ],
});
