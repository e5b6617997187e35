/*
 * Derives from the state what the share sheet shows and allows, without changing anything. Pending
 * member changes and a pending password switch take precedence over the roster and the record, so
 * the answers follow the owner's choice before the server confirms it.
 */
import { validSharePassword } from '@/sharing/texts/sharePasswords';
import { type Visibility, visibilityOf } from './shareRecords';
import type { ShareHost, ShareSheetState, ShareSubject } from './shareSheet';

export const isBusy = ({ busySteps }: ShareSheetState) => busySteps > 0;

/** Includes changes that the server hasn't confirmed yet. */
export const shownMembers = ({ roster, memberChanges }: ShareSheetState) =>
  (roster ?? []).flatMap((member) => {
    const change = memberChanges.get(member.user_id);
    if (!change) return [member];
    return 'removed' in change ? [] : [{ ...member, role: change.role }];
  });

/** A chat with members counts as shared with friends. */
export function chosenVisibility(state: ShareSheetState): Visibility {
  // A private record with one member gives "users"; once that member's removal is pending, it
  // gives "private". With a null roster the record alone decides.
  const visibility = visibilityOf(state.record);
  if (state.roster === null || visibility !== 'private') return visibility;
  return shownMembers(state).length ? 'users' : 'private';
}

/**
 * `??` passes over null but not false, so a pending `{ on: false }` wins over a record that still
 * has a password.
 */
export const wantsPassword = ({ password, record }: ShareSheetState): boolean =>
  password.pendingSwitch?.on ?? record?.has_password ?? false;

/** Also true if the item can no longer get a password but still has one, which can be removed. */
export const showsPasswordRows = ({ record }: ShareSheetState): boolean =>
  record?.visibility === 'link' && (record.password_supported === true || record.has_password === true);

export const showsPasswordField = (state: ShareSheetState): boolean =>
  showsPasswordRows(state) && wantsPassword(state);

export const canShareLink = (state: ShareSheetState): boolean =>
  state.load === 'ready' &&
  !!state.record?.link_url &&
  visibilityOf(state.record) !== 'private' &&
  !isBusy(state);

/**
 * Judges the draft in the field, which may not be saved yet.
 */
export const copiesPassword = (state: ShareSheetState): boolean =>
  showsPasswordField(state) && validSharePassword(state.password.draft);

/**
 * A title of spaces is empty after trimming and gives way to the fallback.
 */
export const shareTitle = (
  { record }: ShareSheetState,
  { fallbackTitle }: Pick<ShareHost, 'fallbackTitle'>,
) => record?.title?.trim() || fallbackTitle.trim();

/**
 * Until the record names its scope, the subject's `messageId` decides.
 */
export const isWholeChat = ({ record }: ShareSheetState, subject: ShareSubject): boolean =>
  subject.kind === 'chat' &&
  (record?.scope ?? (subject.messageId ? 'message' : 'conversation')) !== 'message';
