import { api } from '@/api/api';
import { copiedAsync } from '@/platform/screen/haptics';
import { copyText } from '@/platform/system/clipboard';
import { shareText } from '@/platform/system/shareText';
import { sharePanelT } from '@/sharing/texts/shareTexts';
import { shareCopyText, shortTitle } from '@/sharing/texts/shareWording';
import { outgoingPassword, saveTypedPassword } from './linkPassword';
import { canShareLink, shareTitle } from './shareSelectors';
import { isLive, type ShareSheet, setRecord, showNotice } from './shareSheet';
import { waitForChanges } from './writeChain';

const COPIED_MS = 1800;
const REFRESHED_MS = 2400;
/** Android can't open its share sheet while ours is still closing. */
const SHEET_CLOSES_MS = 260;

/** Chat titles can be very long, but title and link have to fit into a message. */
const MAX_TITLE_LENGTH = 200;

/**
 * Null if the link can't be shared now. `textWithPassword` is a text with link and password; null if there is no
 * password.
 */
async function outgoingLink(sheet: ShareSheet) {
  const state = sheet.state.get();
  const link = state.record?.link_url;
  if (!isLive(sheet) || !link || !canShareLink(state)) return null;
  const title = shortTitle(shareTitle(state, sheet.host()), MAX_TITLE_LENGTH);
  const outgoing = await outgoingPassword(sheet);
  if (!outgoing) return null;
  const { password } = outgoing;
  return { title, link, textWithPassword: password && shareCopyText(title, link, password) };
}

function announceCopied(sheet: ShareSheet, hasPassword: boolean) {
  void copiedAsync();
  if (!isLive(sheet)) return;
  sheet.set({ copied: true });
  sheet.timers.after('copied', COPIED_MS, () => sheet.set({ copied: false }));
  if (hasPassword) showNotice(sheet, sharePanelT().copiedPw);
}

export async function copyLink(sheet: ShareSheet) {
  const outgoing = await outgoingLink(sheet);
  if (!outgoing) return;
  const { link, textWithPassword } = outgoing;
  try {
    await copyText(textWithPassword ?? link);
    announceCopied(sheet, textWithPassword !== null);
  } catch {
    if (isLive(sheet)) sheet.set({ error: sharePanelT().copyFailed });
  }
}

/** Opens Android's share sheet. Browsers without a share sheet copy the link instead. */
export async function shareLink(sheet: ShareSheet) {
  if (sheet.state.get().isSharingToApps) return;
  const outgoing = await outgoingLink(sheet);
  if (!outgoing || sheet.state.get().isSharingToApps) return;
  const { title, link, textWithPassword } = outgoing;
  const isNamed = sheet.subject.kind === 'chat' && title !== '';
  sheet.set({ isSharingToApps: true });
  try {
    const outcome = await shareText(
      textWithPassword ?? (isNamed ? `${title}\n${link}` : link),
      isNamed ? title : '',
    );
    if (outcome === 'copied') announceCopied(sheet, textWithPassword !== null);
  } catch {
    // The user has closed the share sheet, or Android has shown the error itself.
  }
  sheet.set({ isSharingToApps: false });
}

export async function refreshChat(sheet: ShareSheet) {
  const { subject, ownerId, state, timers } = sheet;
  const { record, resourceId, refresh } = state.get();
  const conversationId = (subject.kind === 'chat' && subject.conversationId) || record?.conversation_id;
  if (!record || !conversationId || !resourceId || refresh === 'running') return;
  timers.stop('refresh');
  sheet.set({ refresh: 'running', error: '' });
  try {
    const answer = await api.refreshConversationShare(conversationId, resourceId, { ownerId });
    if (!isLive(sheet)) return;
    const newest = state.get().record;
    if (answer?.snapshot_at && newest) setRecord(sheet, { ...newest, snapshot_at: answer.snapshot_at });
    sheet.set({ refresh: 'done' });
    timers.after('refresh', REFRESHED_MS, () => sheet.set({ refresh: 'idle' }));
  } catch {
    if (isLive(sheet)) sheet.set({ refresh: 'idle', error: sharePanelT().saveFailed });
  }
}

export async function runExport(sheet: ShareSheet) {
  const { onExport } = sheet.host();
  if (!onExport || sheet.state.get().exporting || !isLive(sheet)) return;
  sheet.set({ error: '', exporting: { fraction: null } });
  try {
    const openShareSheet = await onExport(({ received, total }) => {
      if (isLive(sheet) && sheet.state.get().exporting)
        sheet.set({ exporting: { fraction: total > 0 ? Math.min(1, received / total) : null } });
    });
    if (!isLive(sheet)) return;
    sheet.set({ exporting: null });
    if (await requestClose(sheet)) setTimeout(() => void openShareSheet().catch(() => {}), SHEET_CLOSES_MS);
  } catch {
    if (isLive(sheet)) sheet.set({ exporting: null, error: sharePanelT().exportFailed });
  }
}

/**
 * Saves everything and closes the sheet. If the password can't be saved, the sheet stays open and shows why; the
 * next attempt closes it without the password.
 */
export async function requestClose(sheet: ShareSheet): Promise<boolean> {
  if (sheet.state.get().isClosing) return false;
  sheet.set({ isClosing: true, error: '' });
  const mayClose = sheet.hasWarnedUnprotected || (await saveTypedPassword(sheet));
  if (mayClose) await waitForChanges(sheet);
  sheet.hasWarnedUnprotected = !mayClose;
  sheet.set({ isClosing: false });
  if (!mayClose || sheet.state.get().error || !isLive(sheet)) return false;
  sheet.host().onClose();
  return true;
}
