/*
 * Starts a signed-in client and merges the exports of the room modules into one object for tests.
 * Rooms opened through it are tracked in a set, so that `leave` can close those still open before
 * the client itself goes. `readMessages` then turns a room's current snapshot into lines that are
 * easy to compare.
 */
import type { RoomMessage } from '@/rooms/messages/roomRecords';
import type { OpenRoom } from '@/rooms/open-room/openRoom';
import { startClient } from './accountClient';

/** An app that opens rooms as the room screen does, without views. */
export async function startRoomClient(origin: string, account: string) {
  const app = await startClient(origin, account, { follows: false });
  // Loaded here and not imported at the top: `restartApp` empties the module registry, and static
  // imports would hold on to the modules of the old process. The type imports above vanish at run
  // time and load nothing.
  const entering: typeof import('@/rooms/following/enterRoom') = require('@/rooms/following/enterRoom');
  const left: typeof import('@/rooms/following/sendUnsentRoomMessages') = require('@/rooms/following/sendUnsentRoomMessages');
  const keeping: typeof import('@/rooms/open-room/storeRoom') = require('@/rooms/open-room/storeRoom');
  const history: typeof import('@/rooms/open-room/roomHistory') = require('@/rooms/open-room/roomHistory');
  const sending: typeof import('@/rooms/sending/sendMessage') = require('@/rooms/sending/sendMessage');
  const staged: typeof import('@/rooms/sending/stagedFiles') = require('@/rooms/sending/stagedFiles');
  const jumps: typeof import('@/rooms/open-room/messageJump') = require('@/rooms/open-room/messageJump');
  const actions: typeof import('@/rooms/actions/roomActions') = require('@/rooms/actions/roomActions');
  const lists: typeof import('@/conversations/threads/threadsQuery') = require('@/conversations/threads/threadsQuery');
  const menus: typeof import('@/rooms/header/roomMenu') = require('@/rooms/header/roomMenu');
  const search: typeof import('@/rooms/search/roomSearch') = require('@/rooms/search/roomSearch');
  const forwarding: typeof import('@/rooms/forwarding/forwardMessages') = require('@/rooms/forwarding/forwardMessages');
  const selection: typeof import('@/rooms/selection/roomSelection') = require('@/rooms/selection/roomSelection');
  const reconnects: typeof import('@/api/connection/reconnects') = require('@/api/connection/reconnects');
  const files: typeof import('./platform/files/fileSystem') = require('./platform/files/fileSystem');
  const drafts: typeof import('@/rooms/open-room/roomDraft') = require('@/rooms/open-room/roomDraft');
  const kept: typeof import('@/composer/drafts/composerDrafts') = require('@/composer/drafts/composerDrafts');
  const { createToasts }: typeof import('@/ui/notices/toasts') = require('@/ui/notices/toasts');
  // Awaited before the client is returned, so no test can open a room while drafts are still being
  // restored.
  await kept.restoreComposerDrafts();
  const openRooms = new Set<{ close(): void }>();

  /** `close` does what unmounting the screen would do. */
  function open(id: string) {
    const user = app.session.getUser();
    // Opening needs a user, so a test that signs out must sign in again first.
    if (!user) throw new Error('Nobody is signed in');
    const toast = createToasts();
    const room = entering.openRoom({ user, id, surroundings: { toast, setParameters() {} } });
    const leave = entering.enterRoom(room);
    // Extends the room object itself instead of copying it, so the room that was entered and the
    // one the test holds are the same.
    const opened = Object.assign(room, {
      toast,
      close() {
        // Taken out first, so a room that a test closes itself isn't closed again by `leave`.
        openRooms.delete(opened);
        toast.close();
        leave();
      },
    });
    openRooms.add(opened);
    return opened;
  }
  // Among equal names the later one wins. `open` and `leave` come last and so replace any of the
  // same name from the spreads, such as the client's own `leave`.
  return {
    ...app,
    ...keeping,
    ...left,
    ...history,
    ...sending,
    ...staged,
    ...jumps,
    ...actions,
    ...selection,
    ...forwarding,
    ...search,
    ...lists,
    ...menus,
    ...drafts,
    ...files,
    ...reconnects,
    draftsWritten: kept.draftsWritten,
    open,
    // Closing deletes from the set during the loop, which JavaScript sets allow: the remaining
    // rooms are still visited.
    leave() {
      // An open room goes on reading, and would take the faults that the next test asks for.
      for (const room of openRooms) room.close();
      // Comes after the rooms, which were opened with this client's session.
      app.leave();
    },
  };
}

export type RoomClient = Awaited<ReturnType<typeof startRoomClient>>;

/** The messages as readable lines: author, text and delivery state. */
export const readMessages = (room: OpenRoom): string[] =>
  room.snapshot
    .get()
    .messages.map(
      ({ mine, content, delivery }: RoomMessage) =>
        `${mine ? 'me' : 'friend'}: ${content}${delivery ? ` (${delivery.status})` : ''}`,
    );
