import { api } from '@/api/api';
import { isNotFound, isTemporaryFailure } from '@/api/request/apiError';
import { appState } from '@/platform/system/appState';
import { notServedHere } from '@/settings/cross-site/siteRules';
import { memberRoster } from '@/sharing/membership/memberRoster';
import { openChatShare } from './openChatShare';
import { isLive, type LoadState, type ShareSheet, setRecord } from './shareSheet';
import { reloadQuietly } from './writeChain';

const RETRY_MS = 5000;

/** Null if the members can't be loaded or aren't shown: the sheet works without them. */
async function readRoster({ subject, ownerId }: ShareSheet) {
  if (subject.kind !== 'chat' || subject.messageId || !subject.withMembers) return null;
  const answer = await api.getConversationMembers(subject.conversationId, { ownerId }).catch(() => null);
  return answer?.my_role && answer.my_role !== 'owner' ? null : memberRoster(answer);
}

/** Only for single replies, because whole chats may contain hundreds of files. */
async function readFiles({ subject }: ShareSheet, token: string): Promise<readonly string[]> {
  if (subject.kind !== 'chat' || !subject.messageId) return [];
  const shared = await api.getSharedConversation(token).catch(() => null);
  return (shared?.messages ?? [])
    .flatMap(({ attachments }) => attachments ?? [])
    .map(({ name }) => name || 'file');
}

function failedLoadState(failure: unknown, { subject }: ShareSheet): LoadState {
  if (notServedHere(failure)) return 'notHere';
  return isNotFound(failure) && subject.kind === 'file' ? 'gone' : 'failed';
}

async function load(sheet: ShareSheet, isNewest: () => boolean) {
  const { subject, ownerId, state } = sheet;
  const isWanted = () => isNewest() && isLive(sheet);
  try {
    const rosterRequest = readRoster(sheet);
    let { resourceId } = state.get();
    if (!resourceId && subject.kind === 'chat')
      resourceId = (await openChatShare(subject, ownerId, isWanted)) ?? '';
    if (!isWanted()) return;
    if (!resourceId) return sheet.set({ load: 'failed' });
    // Stored at once, so that a retry doesn't create the link again.
    sheet.set({ resourceId });
    void readFiles(sheet, resourceId).then((fileNames) => isWanted() && sheet.set({ fileNames }));
    const [record, roster] = await Promise.all([
      api.getShareAccess(subject.kind, resourceId, { ownerId }),
      rosterRequest,
    ]);
    if (!isWanted()) return;
    setRecord(sheet, record);
    sheet.set({ roster, load: 'ready' });
  } catch (failure) {
    if (!isWanted()) return;
    sheet.set({ load: failedLoadState(failure, sheet) });
    // The error stays on screen until a retry succeeds.
    if (isTemporaryFailure(failure)) sheet.timers.after('load', RETRY_MS, () => void load(sheet, isNewest));
  }
}

export function loadShare(sheet: ShareSheet) {
  sheet.newestLoad += 1;
  const loadNumber = sheet.newestLoad;
  sheet.set({ load: 'loading' });
  void load(sheet, () => sheet.newestLoad === loadNumber);
}

/** These lists show who may open an item. */
function refreshLists({ subject, queries }: ShareSheet) {
  const queryKinds = { chat: [], file: ['work-docs'], app: ['my-apps', 'app-site'] } as const;
  for (const kind of queryKinds[subject.kind]) void queries.invalidateQueries({ queryKey: [kind] });
}

/** Loads the sheet's data while the sheet is on screen. Returns the function that ends this. */
export function startShareSheet(sheet: ShareSheet): () => void {
  sheet.isOnScreen = true;
  loadShare(sheet);
  // The settings may have been changed on another device while the app was in the background.
  const unsubscribe = appState.subscribe((phase) => phase === 'active' && void reloadQuietly(sheet));
  return () => {
    unsubscribe();
    sheet.isOnScreen = false;
    sheet.timers.stopAll();
    if (sheet.hasChanged) refreshLists(sheet);
  };
}
