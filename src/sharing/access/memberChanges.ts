/*
 * Changes who belongs to a shared chat and in which role. Role changes and removals appear at once
 * through `memberChanges`, which lies over the roster, while writeMembers waits for its turn and
 * sends the request. The answer then replaces the roster and the entry in `memberChanges` goes
 * away, so after a failure the sheet falls back to the roster it has or has reloaded. Adding
 * members shows nothing in advance; like removing all of them, it keeps the sheet busy until it
 * ends.
 */
import { api } from '@/api/api';
import type { ConversationMembers, MemberRole } from '@/api/endpoints/people/chatMembers';
import { countedText } from '@/i18n/countedText';
import { type MemberRow, memberRoster } from '@/sharing/membership/memberRoster';
import { announceMembersChanged } from '@/sharing/membership/membersQuery';
import { memberFailureText, removeFromChat, rosterAfterFailure } from '@/sharing/people/memberWrites';
import { sharePanelT } from '@/sharing/texts/shareTexts';
import { shownMembers } from './shareSelectors';
import { isLive, type MemberChange, type ShareSheet, showNotice } from './shareSheet';
import { whileBusy } from './writeChain';

/** The members after a change; null if the server's answer doesn't contain them. */
type MembersAfterChange = { roster: readonly MemberRow[] | null };

/** Runs after all earlier changes. Returns false if the change failed or the sheet was closed. */
const writeMembers = (
  sheet: ShareSheet,
  change: (conversationId: string, roster: readonly MemberRow[]) => Promise<MembersAfterChange>,
): Promise<boolean> =>
  sheet.runInTurn(async () => {
    const { subject, queries, state } = sheet;
    // Read inside the turn, so that it contains the results of earlier changes. Null means that
    // the members aren't loaded or shown, and then nothing is sent.
    const { roster } = state.get();
    if (!isLive(sheet) || subject.kind !== 'chat' || !roster) return false;
    try {
      const answer = await change(subject.conversationId, roster);
      if (!isLive(sheet)) return false;
      // An answer without members leaves the roster as it is, because spreading null adds no
      // field.
      sheet.set({ error: '', ...(answer.roster && { roster: answer.roster }) });
      announceMembersChanged(queries, subject.conversationId);
      return true;
    } catch (failure) {
      const reloadedRoster = await rosterAfterFailure(failure, subject.conversationId, sheet.ownerId);
      // Checked after the reload because the sheet can close while that runs.
      if (isLive(sheet))
        sheet.set({ error: memberFailureText(failure), ...(reloadedRoster && { roster: reloadedRoster }) });
      return false;
    }
  });

/** Shows a change of members until its request has ended. A newer change of the same member replaces it. */
async function showUntilSaved(
  sheet: ShareSheet,
  userIds: readonly string[],
  change: MemberChange,
  work: Promise<unknown>,
) {
  const { state, set } = sheet;
  const before = state.get().memberChanges;
  // All ids share one `change` object, by which the entries are found again below. For an id that
  // is already in the map, the later pair wins.
  set({ memberChanges: new Map([...before, ...userIds.map((id) => [id, change] as const)]) });
  await work;
  // The map is read again because other changes may have come in. If a role change for "a" was
  // followed by a removal, "a" now holds the removal's object, so the end of the role change
  // leaves it in place.
  const remainingChanges = [...state.get().memberChanges].filter(([, one]) => one !== change);
  set({ memberChanges: new Map(remainingChanges) });
}

/**
 * If the request fails, the end of the pending change brings back the role in the roster.
 */
export const setMemberRole = (sheet: ShareSheet, userId: string, role: MemberRole) =>
  showUntilSaved(
    sheet,
    [userId],
    { role },
    writeMembers(sheet, async (conversationId) => ({
      roster: memberRoster(
        await api.setConversationMemberRole(conversationId, userId, role, { ownerId: sheet.ownerId }),
      ),
    })),
  );

export const removeMember = (sheet: ShareSheet, userId: string) =>
  showUntilSaved(
    sheet,
    [userId],
    { removed: true },
    writeMembers(sheet, async (conversationId, roster) => ({
      roster: await removeFromChat(conversationId, userId, sheet.ownerId, roster),
    })),
  );

/** Stops at the first failure. */
export function removeAllMembers(sheet: ShareSheet) {
  // The ids are fixed here, before the turn comes. Members whose removal is already pending are
  // left out.
  const userIds = shownMembers(sheet.state.get()).map(({ user_id }) => user_id);
  sheet.set({ lastRemoved: userIds });
  const removal = writeMembers(sheet, async (conversationId, roster) => {
    let remaining = roster;
    for (const userId of userIds) {
      // Each removal starts from the roster that the one before left. Without a new list the last
      // known one is kept.
      remaining = (await removeFromChat(conversationId, userId, sheet.ownerId, remaining)) ?? remaining;
      // Stored after each step, so that the removals already made stay visible if a later one
      // throws.
      if (isLive(sheet)) sheet.set({ roster: remaining });
    }
    return { roster: remaining };
  });
  return showUntilSaved(sheet, userIds, { removed: true }, whileBusy(sheet, removal));
}

/** New members can only read until the owner changes their role. */
export function addMembers(sheet: ShareSheet, userIds: readonly string[]): Promise<boolean> {
  // Read at the time of the call, so a later change of this choice doesn't affect members who are
  // already being added.
  const { showsHistory } = sheet.state.get();
  const add = async (conversationId: string) => {
    const answer: ConversationMembers | null = await api.addConversationMembers(
      conversationId,
      { user_ids: userIds, role: 'viewer', history: showsHistory ? 'all' : 'new' },
      { ownerId: sheet.ownerId },
    );
    const count = answer?.added?.length;
    if (count && isLive(sheet)) showNotice(sheet, countedText(sharePanelT().membersAdded, count));
    return { roster: memberRoster(answer) };
  };
  return whileBusy(sheet, writeMembers(sheet, add));
}
