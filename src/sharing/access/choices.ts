/*
 * Turns taps in the panel into changes of the sheet state and saved changes. Access rules go as
 * patches through saveChoice, the members of a chat through memberChanges. Where friends have to
 * be picked first, only the picker opens, and shareWithPicked saves later.
 */
import { generateSharePassword } from '@/sharing/texts/sharePasswords';
import { addMembers, removeAllMembers } from './memberChanges';
import {
  closePublicLink,
  grantTo,
  makePrivate,
  openToAnyone,
  openToGrantedFriends,
  type PatchRule,
  pinVersion,
  withoutGrant,
} from './sharePatches';
import { grantIds, type Visibility, visibilityOf } from './shareRecords';
import { chosenVisibility, shownMembers } from './shareSelectors';
import { type FriendPicker, type ShareSheet, updatePasswordField } from './shareSheet';
import { whileBusy, writeAccess } from './writeChain';

const saveChoice = (sheet: ShareSheet, rule: PatchRule) => whileBusy(sheet, writeAccess(sheet, rule));

/**
 * Each opening clears an old error and turns the history switch back on.
 */
const openPicker = (sheet: ShareSheet, picker: FriendPicker) =>
  sheet.set({ error: '', showsHistory: true, picker });

/**
 * Does nothing if the record isn't ready or the choice is already in effect. 'link' only asks;
 * makePublic does the saving.
 */
export function chooseVisibility(sheet: ShareSheet, wanted: Visibility) {
  const state = sheet.state.get();
  const { record, load, roster, lastRemoved } = state;
  if (!record || load !== 'ready' || wanted === chosenVisibility(state)) return;
  if (wanted === 'link') {
    sheet.set({ publicQuestion: { wantsPassword: record.has_password ?? false } });
  } else if (wanted === 'private') {
    void saveChoice(sheet, makePrivate);
    // Members aren't covered by the access patch, so they need their own removal.
    if (shownMembers(state).length) void removeAllMembers(sheet);
  } else if (roster === null) {
    // A file or app for chosen friends. The members of a chat follow below.
    if (record.grants?.length) void saveChoice(sheet, openToGrantedFriends);
    else openPicker(sheet, { for: 'grants', isFirstShare: true, initialIds: [] });
  } else if (shownMembers(state).length) {
    // The members are already there, so closing the public link is enough.
    void saveChoice(sheet, closePublicLink);
  } else {
    openPicker(sheet, { for: 'members', isFirstShare: true, initialIds: lastRemoved });
  }
}

export async function makePublic(sheet: ShareSheet, wantsPassword: boolean) {
  const { record } = sheet.state.get();
  // Must be worked out before the save, after which the record can already have a password. It is
  // true only for a password that is new.
  const getsPassword = wantsPassword && record?.password_supported === true && !record.has_password;
  const result = await saveChoice(sheet, openToAnyone(wantsPassword, generateSharePassword()));
  if (result === 'saved' && getsPassword) updatePasswordField(sheet, { saved: true });
}

/** Friends get access to a file or app, but become members of a chat. */
export function sendToFriends(sheet: ShareSheet) {
  const state = sheet.state.get();
  const { record, roster, lastRemoved } = state;
  if (!record) return;
  if (roster !== null) {
    // On a first share the member picker starts with the people removed last; later it starts
    // empty, because members are locked there. The grant picker does the opposite: empty at first,
    // then the current grants.
    const isFirstShare = !shownMembers(state).length;
    return openPicker(sheet, { for: 'members', isFirstShare, initialIds: isFirstShare ? lastRemoved : [] });
  }
  const isFirstShare = visibilityOf(record) === 'private';
  openPicker(sheet, { for: 'grants', isFirstShare, initialIds: isFirstShare ? [] : grantIds(record) });
}

export function pickGrants(sheet: ShareSheet) {
  const { record } = sheet.state.get();
  if (record) openPicker(sheet, { for: 'grants', isFirstShare: false, initialIds: grantIds(record) });
}

export const pickMembers = (sheet: ShareSheet) =>
  openPicker(sheet, { for: 'members', isFirstShare: false, initialIds: [] });

export const closePicker = (sheet: ShareSheet) => sheet.set({ picker: null });

export async function shareWithPicked(sheet: ShareSheet, ids: readonly string[]) {
  // Read before the saves, because isFirstShare is still needed after closePicker has cleared the
  // state.
  const { picker } = sheet.state.get();
  if (!picker) return;
  if (picker.for === 'grants') {
    // 'lost' keeps the picker open; any other result closes it.
    if ((await saveChoice(sheet, grantTo(ids, picker.isFirstShare))) !== 'lost') closePicker(sheet);
    return;
  }
  if (!(await addMembers(sheet, ids))) return;
  closePicker(sheet);
  // Runs only after the members were added, so a failed attempt leaves the public link as it was.
  if (picker.isFirstShare) void saveChoice(sheet, closePublicLink);
}

export const removeGrant = (sheet: ShareSheet, userId: string) =>
  void saveChoice(sheet, withoutGrant(userId));

/**
 * Null removes the pin, which stands for the latest version.
 */
export const showVersion = (sheet: ShareSheet, version: string | null) =>
  void saveChoice(sheet, pinVersion(version));
