import { api } from '@/api/api';
import { apiErrorCode, isTemporaryFailure } from '@/api/request/apiError';
import { SHORT_TIMEOUT_MS } from '@/api/request/calls';
import { countedText } from '@/i18n/countedText';
import { sharePanelT } from '@/sharing/texts/shareTexts';
import type { PatchRule } from './sharePatches';
import { isLive, type ShareSheet, setRecord, showNotice, updatePasswordField } from './shareSheet';

/** "lost": saving failed or the sheet was closed; "unchanged": there was nothing to save. */
type WriteResult = 'saved' | 'unchanged' | 'lost';

/** Disables the choices on the sheet until `step` has ended. */
export async function whileBusy<T>(sheet: ShareSheet, step: Promise<T>): Promise<T> {
  const addBusySteps = (change: 1 | -1) => sheet.set({ busySteps: sheet.state.get().busySteps + change });
  addBusySteps(1);
  try {
    return await step;
  } finally {
    addBusySteps(-1);
  }
}

/** Saves what a rule changes, after all earlier changes. */
export const writeAccess = (sheet: ShareSheet, rule: PatchRule): Promise<WriteResult> =>
  sheet.runInTurn(async () => {
    const { subject, ownerId, state } = sheet;
    const { record, resourceId } = state.get();
    if (!isLive(sheet) || !record || !resourceId) return 'lost';
    const patch = rule(record);
    if (!patch) return 'unchanged';
    try {
      const answer = await api.putShareAccess(subject.kind, resourceId, patch, { ownerId });
      if (!isLive(sheet)) return 'lost';
      sheet.hasChanged = true;
      sheet.set({ error: '', copied: false });
      setRecord(sheet, answer);
      const added = answer.new_grantee_ids?.length;
      if (added) showNotice(sheet, countedText(sharePanelT().sentToFriends, added));
      return 'saved';
    } catch (failure) {
      if (isLive(sheet)) showFailure(sheet, failure);
      return 'lost';
    }
  });

function showFailure(sheet: ShareSheet, failure: unknown) {
  const texts = sharePanelT();
  const code = apiErrorCode(failure);
  if (code === 'SHARE_PASSWORD_INVALID') return updatePasswordField(sheet, { error: texts.pwInvalid });
  sheet.set({ error: code === 'SHARE_NOT_FRIEND' ? texts.notFriend : texts.saveFailed });
  // The change may have been saved although no answer came.
  if (code === 'SHARE_PASSWORD_UNAVAILABLE' || isTemporaryFailure(failure)) void reloadQuietly(sheet);
}

/** Updates the sheet without a spinner. Failures change nothing. */
export async function reloadQuietly(sheet: ShareSheet): Promise<void> {
  const { subject, ownerId, state } = sheet;
  const { resourceId, record: recordBefore } = state.get();
  if (!isLive(sheet) || !resourceId) return;
  const options = { ownerId, timeoutMs: SHORT_TIMEOUT_MS };
  const record = await api.getShareAccess(subject.kind, resourceId, options).catch(() => null);
  // The answer to a change that was saved meanwhile is newer than this one.
  if (record && isLive(sheet) && state.get().record === recordBefore) setRecord(sheet, record);
}

/** Resolves when all changes so far have been saved or have failed. */
export const waitForChanges = (sheet: ShareSheet): Promise<void> => sheet.runInTurn(async () => {});
