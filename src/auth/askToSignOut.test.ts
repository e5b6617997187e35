/*
 * Checks which kinds of local content make hasUnsentTexts answer true. Each row writes its content
 * through the store modules, then the question is asked for the same account. The two rooms
 * without a clearing step differ only in delivery status: 'failed' counts as unsent, 'accepted'
 * doesn't.
 */
import { outboxRow } from '@test/outboxRow';
import { session } from '@/api/session/session';
import { clearLocalChatStore, writeCachedRoom } from '@/cache/messages/messageFiles';
import { openOutbox } from '@/cache/outbox/outboxStore';
import { keepComposerDraft } from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { hasUnsentTexts } from './askToSignOut';

const writeToFriend = (cacheOwnerId: string, status: string) =>
  writeCachedRoom(cacheOwnerId, {
    room: { cacheOwnerId, messages: [{ id: '1', content: 'Hello?', delivery: { status } }] },
    updatedAt: 1,
  });

test.each([
  ['nothing', false, () => {}],
  ['a draft', true, (id: string) => keepComposerDraft(id, 'c1', { ...emptyDraft(), text: 'Dear' })],
  ['a message that waits', true, (id: string) => openOutbox(id, 'c1').update(() => [outboxRow('q1')])],
  ['a message to a friend that failed', true, (id: string) => writeToFriend(id, 'failed')],
  [
    'a message to a friend before the session ended',
    true,
    async (id: string) => {
      await writeToFriend(id, 'failed');
      // Clearing the local chat store has to leave the failed message findable, because this row
      // still expects true.
      await clearLocalChatStore();
    },
  ],
  ['a message that the friend has', false, (id: string) => writeToFriend(id, 'accepted')],
])('signing out would delete %s: %p', async (what, loses, write) => {
  // The row's name doubles as the account id, so rows don't find each other's content.
  await session.setAuth({ id: what }, 'access', 'refresh');
  await write(what);
  expect(await hasUnsentTexts(what)).toBe(loses);
});
