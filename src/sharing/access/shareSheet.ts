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
      /** Null means the whole chat. */
      messageId: string | null;
      withMembers: boolean;
    }
  | { kind: 'file' | 'app'; resourceId: string };

type ExportProgress = { received: number; total: number };
/** Prepares a file for other apps. The returned function opens Android's share sheet with the file. */
export type ExportFile = (report: (progress: ExportProgress) => void) => Promise<() => Promise<void>>;

export type ShareHost = {
  fallbackTitle: string;
  onClose: () => void;
  /** Called when the sheet opens another page, so that everything below the sheet closes, too. */
  onLeave?: () => void;
  onExport?: ExportFile;
};

/** "notHere": only the other region, mainland or international, offers sharing. */
export type LoadState = 'loading' | 'ready' | 'failed' | 'gone' | 'notHere';

export type MemberChange = { role: MemberRow['role'] } | { removed: true };

export type FriendPicker = {
  /** "grants": friends who may open the item; "members": new members of the chat. */
  for: 'grants' | 'members';
  isFirstShare: boolean;
  /** Friends who are selected when the picker opens. */
  initialIds: readonly string[];
};

type LinkPassword = {
  draft: string;
  /** The draft isn't saved yet. */
  dirty: boolean;
  focused: boolean;
  /** The position of the password switch while it's being saved. */
  pendingSwitch: { on: boolean } | null;
  /** Shows "Saved" in the field. */
  saved: boolean;
  error: string;
};

export type ShareSheetState = {
  load: LoadState;
  /** For a chat, the token of its link; "" until the chat has a link. */
  resourceId: string;
  record: ShareAccess | null;
  /** Names of the files in a shared reply. */
  fileNames: readonly string[];
  /** The number of running changes that disable all other choices. */
  busySteps: number;
  error: string;
  notice: string;
  password: LinkPassword;
  /** The link was copied a moment ago. */
  copied: boolean;
  refresh: 'idle' | 'running' | 'done';
  isSharingToApps: boolean;
  /** `fraction` goes from 0 to 1; null if the size isn't known. */
  exporting: { fraction: number | null } | null;
  picker: FriendPicker | null;
  /** Asks whether everybody who has the link may open the item. */
  publicQuestion: { wantsPassword: boolean } | null;
  isClosing: boolean;

  /** The members of the chat; null if the sheet doesn't manage them. */
  roster: readonly MemberRow[] | null;
  /** Changes that the server hasn't confirmed yet, by user id. */
  memberChanges: ReadonlyMap<string, MemberChange>;
  /** The members whom the last choice removed. They are selected again if the owner shares the chat again. */
  lastRemoved: readonly string[];
  /** New members also see earlier messages. */
  showsHistory: boolean;
};

const initialState = (subject: ShareSubject): ShareSheetState => ({
  load: 'loading',
  resourceId: subject.kind === 'chat' ? '' : subject.resourceId,
  record: null,
  fileNames: [],
  busySteps: 0,
  error: '',
  notice: '',
  password: { draft: '', dirty: false, focused: false, pendingSwitch: null, saved: false, error: '' },
  copied: false,
  refresh: 'idle',
  isSharingToApps: false,
  exporting: null,
  picker: null,
  publicQuestion: null,
  isClosing: false,
  roster: null,
  memberChanges: new Map(),
  lastRemoved: [],
  showsHistory: true,
});

/**
 * The state of one open sheet, in which an owner shares a chat, file or app. Its actions are functions in
 * this folder that take the sheet. `sharePatches.ts` says what a choice changes, `writeChain.ts` saves the
 * changes one after another, and `shareSelectors.ts` derives what is displayed.
 */
export type ShareSheet = {
  readonly subject: ShareSubject;
  readonly ownerId: string;
  readonly queries: QueryClient;
  readonly host: () => ShareHost;
  readonly state: Store<ShareSheetState>;
  readonly set: (next: Partial<ShareSheetState>) => void;
  readonly runInTurn: Queue;
  readonly timers: ReturnType<typeof createTimers<'notice' | 'copied' | 'refresh' | 'load'>>;
  /** The sheet has stayed open once because the password could not be saved. The next attempt closes it. */
  hasWarnedUnprotected: boolean;
  /** Something was saved, so lists that show who may open the item have to load again. */
  hasChanged: boolean;
  isOnScreen: boolean;
  /** Counts the loads of the sheet's data. Answers to older ones are ignored. */
  newestLoad: number;
};

type Surroundings = Pick<ShareSheet, 'ownerId' | 'queries' | 'host'>;

export function createShareSheet(subject: ShareSubject, surroundings: Surroundings): ShareSheet {
  const state = createStore(initialState(subject));
  return {
    ...surroundings,
    subject,
    state,
    set: (next) => state.set({ ...state.get(), ...next }),
    runInTurn: createQueue(),
    timers: createTimers(),
    hasWarnedUnprotected: false,
    hasChanged: false,
    isOnScreen: false,
    newestLoad: 0,
  };
}

/**
 * False when the sheet is closed or another account has signed in. Answers are then ignored and waiting
 * changes dropped.
 */
export const isLive = ({ isOnScreen, ownerId }: ShareSheet) => isOnScreen && session.getUserId() === ownerId;

export const updatePasswordField = ({ state, set }: ShareSheet, next: Partial<LinkPassword>) =>
  set({ password: { ...state.get().password, ...next } });

/** Set `record` only through this function: it keeps a password that the owner is typing. */
export function setRecord(sheet: ShareSheet, record: ShareAccess) {
  sheet.set({ record });
  const { focused, dirty } = sheet.state.get().password;
  if (record.password_supported === false || !(focused || dirty)) resetPasswordDraft(sheet);
}

/** Shows the saved password again. */
export const resetPasswordDraft = (sheet: ShareSheet) =>
  updatePasswordField(sheet, { draft: sheet.state.get().record?.password ?? '', dirty: false });

const NOTICE_MS = 2600;

export function showNotice({ set, timers }: ShareSheet, notice: string) {
  set({ notice });
  timers.after('notice', NOTICE_MS, () => set({ notice: '' }));
}
