/*
 * Keeps the password field of a share sheet in step with the server. Typing marks the draft as
 * dirty, and savePassword checks, trims and writes it when the field loses focus, when the
 * password is switched on, or before the link goes out. The switch shows its new position at once
 * through `pendingSwitch`, and each run clears that mark only while it is still its own. The
 * sheet's state can change during any await, so the functions read it again afterwards.
 */
import { generateSharePassword, validSharePassword } from '@/sharing/texts/sharePasswords';
import { sharePanelT } from '@/sharing/texts/shareTexts';
import { withPassword } from './sharePatches';
import { visibilityOf } from './shareRecords';
import { isBusy, showsPasswordField, wantsPassword } from './shareSelectors';
import { isLive, resetPasswordDraft, type ShareSheet, updatePasswordField } from './shareSheet';
import { waitForChanges, writeAccess } from './writeChain';

export function typePassword(sheet: ShareSheet, draft: string) {
  sheet.hasWarnedUnprotected = false;
  // An old error goes at once because it judged the previous draft. `dirty` stays set until a save
  // succeeds.
  updatePasswordField(sheet, { draft, dirty: true, saved: false, error: '' });
}

export const focusPassword = (sheet: ShareSheet) => updatePasswordField(sheet, { focused: true });

export function blurPassword(sheet: ShareSheet) {
  updatePasswordField(sheet, { focused: false });
  // Nothing waits for this save. If it fails, the draft stays dirty, so saveTypedPassword tries it
  // again before the link is shared.
  void savePassword(sheet);
}

export function checkPassword(sheet: ShareSheet): boolean {
  const isValid = validSharePassword(sheet.state.get().password.draft);
  if (!isValid) updatePasswordField(sheet, { error: sharePanelT().pwInvalid });
  return isValid;
}

async function savePassword(sheet: ShareSheet): Promise<boolean> {
  const { password, record } = sheet.state.get();
  // A clean draft counts as success, so callers need not check first.
  if (!password.dirty) return true;
  // Only an explicit false drops the draft. With an unknown value the save is still tried.
  if (record?.password_supported === false) {
    resetPasswordDraft(sheet);
    return true;
  }
  if (!checkPassword(sheet)) return false;
  const typed = password.draft.trim();
  updatePasswordField(sheet, { error: '' });
  if ((await writeAccess(sheet, withPassword(typed))) === 'lost') return false;
  // What the owner has typed during the request is still unsaved.
  if (sheet.state.get().password.draft.trim() === typed)
    updatePasswordField(sheet, { draft: typed, dirty: false, saved: true });
  return true;
}

/** Also saves what is typed while a save is running. */
export async function saveTypedPassword(sheet: ShareSheet): Promise<boolean> {
  const isUnsaved = () => showsPasswordField(sheet.state.get()) && sheet.state.get().password.dirty;
  // Every round saves the draft as it is by then. If "abcd" is being sent while the owner types
  // "abcde", savePassword leaves the field dirty and a second round sends "abcde".
  while (isUnsaved()) {
    if (!(await savePassword(sheet))) return false;
  }
  return true;
}

export async function togglePassword(sheet: ShareSheet) {
  const state = sheet.state.get();
  if (!state.record || isBusy(state)) return;
  updatePasswordField(sheet, { error: '' });
  // A pending switch counts as made, so a further call turns it back. Switching off doesn't ask
  // for password support, so an existing password can still be removed.
  if (wantsPassword(state)) await switchOff(sheet);
  else if (state.record.password_supported) await switchOn(sheet);
}

async function switchOn(sheet: ShareSheet) {
  const generated = generateSharePassword();
  // This object's identity marks this run. If a later switch has replaced it when the save ends,
  // the later run owns the state and this one leaves it alone.
  const pending = { on: true };
  // Without `dirty`, savePassword would return early and the generated password would not be sent.
  updatePasswordField(sheet, { pendingSwitch: pending, draft: generated, dirty: true });
  const isSaved = await savePassword(sheet);
  const { password } = sheet.state.get();
  if (password.pendingSwitch !== pending) return;
  updatePasswordField(sheet, { pendingSwitch: null });
  // After a failure only the untouched generated password is dropped; what the owner typed over it
  // stays.
  if (!isSaved && password.draft === generated) resetPasswordDraft(sheet);
}

async function switchOff(sheet: ShareSheet) {
  const pending = { on: false };
  // Clearing `dirty` keeps a blur during the request from trying to save the empty draft.
  updatePasswordField(sheet, { pendingSwitch: pending, draft: '', dirty: false, saved: false });
  const result = await writeAccess(sheet, withPassword(null));
  const { password } = sheet.state.get();
  if (password.pendingSwitch !== pending) return;
  updatePasswordField(sheet, { pendingSwitch: null });
  // The saved password comes back only if the owner has typed nothing during the request.
  if (result === 'lost' && !password.draft && !password.dirty) resetPasswordDraft(sheet);
}

/** Null if the link can't be shared now. `password` is null if there is none or the server doesn't send it. */
export async function outgoingPassword(sheet: ShareSheet): Promise<{ password: string | null } | null> {
  await waitForChanges(sheet);
  if (!isLive(sheet) || !(await saveTypedPassword(sheet))) return null;
  // The save above may have let other changes in, so the record is read only after these have
  // ended too.
  await waitForChanges(sheet);
  const { record } = sheet.state.get();
  if (!isLive(sheet) || !record?.link_url || visibilityOf(record) === 'private') return null;
  const { password, password_active } = record;
  // If a password is active but its text is missing, the result is `{ password: null }`, not null:
  // the link can still go out.
  return { password: (password_active && validSharePassword(password) && password) || null };
}
