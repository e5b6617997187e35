/*
 * Lets the user confirm a sign-out that would lose texts, then signs out. hasUnsentTexts looks at
 * drafts, waiting conversations and rooms in that order and stops at the first find.
 */
import { session } from '@/api/session/session';
import { unsentRooms } from '@/cache/messages/chatFolder';
import { waitingConversations } from '@/cache/outbox/outboxStore';
import { draftNamesOf, restoreComposerDrafts } from '@/composer/drafts/composerDrafts';
import { t } from '@/i18n/translation';
import { askInSheet } from '@/ui/sheets/askInSheet';
import { signOut } from './accountSession';

export async function hasUnsentTexts(ownerId: string): Promise<boolean> {
  // The names of the drafts are read synchronously below, so the restoring has to be finished
  // first.
  await restoreComposerDrafts();
  if (draftNamesOf(ownerId).length) return true;
  const waiting = await waitingConversations(ownerId).catch(() => []);
  return waiting.length > 0 || (await unsentRooms(ownerId)).length > 0;
}

/** Asks only if unsent texts would be lost. Returns whether the user has signed out. */
export async function askToSignOut(): Promise<boolean> {
  const ownerId = session.getUserId();
  if (ownerId && (await hasUnsentTexts(ownerId))) {
    const agreed = await askInSheet({
      title: t('settings.signOutConfirm'),
      message: t('settings.signOutUnsent'),
      confirm: t('settings.signOut'),
      cancel: t('menu.cancel'),
    });
    if (!agreed) return false;
  }
  // The account may have changed during the awaits above, and the consent holds only for the
  // account that was asked about.
  if (session.getUserId() !== ownerId) return false;
  await signOut();
  return true;
}
