import type { QueryClient } from '@tanstack/react-query';
import { session } from '@/api/session/session';
import { createQueue, type Queue } from '@/lib/queue';
import { createStore, type Store } from '@/lib/store';
import { createTimers } from '@/lib/timers';
import type { MemberRow } from '@/sharing/membership/memberRoster';
import type { ShareAccess } from './shareRecords';

export type ShareSubject =
  | {
      kind: 'chat';
      conversationId: string;
      /** Null: the whole chat. */
      messageId: string | null;
      /** Its people are managed here, too. */
      withMembers: boolean;
    }
  | { kind: 'file' | 'app'; resourceId: string };

type ExportProgress = { received: number; total: number };
/** Fetches the file, and gives what hands it to another app. */
export type ExportFile = (report: (progress: ExportProgress) => void) => Promise<() => Promise<void>>;

/** What stands around the sheet. */
export type ShareHost = {
  fallbackTitle: string;
  onClose: () => void;
  /** Another page opens: what lies below the sheet closes as well. */
  onLeave?: () => void;
  onExport?: ExportFile;
};

export type LoadState = 'loading' | 'ready' | 'failed' | 'gone' | 'notHere';

/** Shown before the server has answered. */
export type MemberChange = { role: MemberRow['role'] } | { removed: true };

export type FriendPicker = {
  /** Friends get to see the item, or come into the chat. */
  for: 'grants' | 'members';
  /** By this choice the item is shared at all. */
  entering: boolean;
  initialIds: readonly string[];
};

type LinkPassword = {
  draft: string;
  /** Edited, and not saved yet. */
  dirty: boolean;
  focused: boolean;
  /** Where the switch was put while that is being saved. */
  pending: { on: boolean } | null;
  saved: boolean;
  error: string;
};

export type ShareSheetState = {
  load: LoadState;
  /** Of a chat: the token of its link, once there is one. */
  resourceId: string;
  /** The newest answer of the server. */
  record: ShareAccess | null;
  /** The names of those that go along with a reply. */
  files: readonly string[];
  /** Writes during which nothing else can be chosen. */
  holding: number;
  error: string;
  notice: string;
  password: LinkPassword;
  copied: boolean;
  refresh: 'idle' | 'running' | 'done';
  isHandingOver: boolean;
  /** The fraction is null while nobody knows the size. */
  exporting: { fraction: number | null } | null;
  picker: FriendPicker | null;
  publicQuestion: { wantsPassword: boolean } | null;
  isClosing: boolean;

  /** Null: they aren't managed here. */
  roster: readonly MemberRow[] | null;
  memberChanges: ReadonlyMap<string, MemberChange>;
  /** Offered again when the owner changes their mind. */
  lastRemoved: readonly string[];
  showsHistory: boolean;
};

const atFirst = (subject: ShareSubject): ShareSheetState => ({
  load: 'loading',
  resourceId: subject.kind === 'chat' ? '' : subject.resourceId,
  record: null,
  files: [],
  holding: 0,
  error: '',
  notice: '',
  password: { draft: '', dirty: false, focused: false, pending: null, saved: false, error: '' },
  copied: false,
  refresh: 'idle',
  isHandingOver: false,
  exporting: null,
  picker: null,
  publicQuestion: null,
  isClosing: false,
  roster: null,
  memberChanges: new Map(),
  lastRemoved: [],
  showsHistory: true,
});

/** One item that its owner shares, while the sheet is open. */
export type ShareSheet = {
  readonly subject: ShareSubject;
  readonly ownerId: string;
  readonly queries: QueryClient;
  readonly host: () => ShareHost;
  readonly state: Store<ShareSheetState>;
  readonly set: (next: Partial<ShareSheetState>) => void;
  /** All that asks for the record or changes it, in the owner's order. */
  readonly inTurn: Queue;
  readonly timers: ReturnType<typeof createTimers<'notice' | 'copied' | 'refresh' | 'load'>>;
  /** It was closed, and a password that can't be saved held it open: the next time it closes. */
  hasHeldOpen: boolean;
  /** Lists name who may open the item. */
  hasChanged: boolean;
  isOnScreen: boolean;
};

type Surroundings = Pick<ShareSheet, 'ownerId' | 'queries' | 'host'>;

export function createShareSheet(subject: ShareSubject, surroundings: Surroundings): ShareSheet {
  const state = createStore(atFirst(subject));
  return {
    ...surroundings,
    subject,
    state,
    set: (next) => state.set({ ...state.get(), ...next }),
    inTurn: createQueue(),
    timers: createTimers(),
    hasHeldOpen: false,
    hasChanged: false,
    isOnScreen: false,
  };
}

/** Answers that come later change nothing, and what waits isn't sent. */
export const isLive = ({ isOnScreen, ownerId }: ShareSheet) => isOnScreen && session.getUserId() === ownerId;

export const changePassword = ({ state, set }: ShareSheet, next: Partial<LinkPassword>) =>
  set({ password: { ...state.get().password, ...next } });

/** The only way in which the record changes. What the owner types stays. */
export function takeRecord(sheet: ShareSheet, record: ShareAccess) {
  sheet.set({ record });
  const { focused, dirty } = sheet.state.get().password;
  if (record.password_supported === false || !(focused || dirty)) forgetDraft(sheet);
}

/** The field shows what the server has. */
export const forgetDraft = (sheet: ShareSheet) =>
  changePassword(sheet, { draft: sheet.state.get().record?.password ?? '', dirty: false });

const NOTICE_MS = 2600;

export function showNotice({ set, timers }: ShareSheet, notice: string) {
  set({ notice });
  timers.after('notice', NOTICE_MS, () => set({ notice: '' }));
}
