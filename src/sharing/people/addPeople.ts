/*
 * Keeps the state of one chat's "add friends" sheet in a store and changes it through requests.
 * Opening starts a load that fetches members, friends and lent computers together and repeats
 * after temporary failures. Changes to members go through a queue: the shown roster may run ahead,
 * while savedRoster holds the last confirmed one and is what a failure falls back to. The choice
 * of computers has its own request and busy flag. Answers are checked against the open sheet and
 * the signed-in user before they reach the state.
 */
import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { MemberComputers, MemberRole } from '@/api/endpoints/people/chatMembers';
import type { Friend } from '@/api/endpoints/people/friends';
import { apiErrorCode, isTemporaryFailure } from '@/api/request/apiError';
import { SHORT_TIMEOUT_MS } from '@/api/request/calls';
import { session } from '@/api/session/session';
import { waitForRetry } from '@/cache/queryRetries';
import { isUnanswered } from '@/lib/failure';
import { createQueue } from '@/lib/queue';
import { createStore } from '@/lib/store';
import { type MemberRow, memberRoster } from '../membership/memberRoster';
import { announceMembersChanged } from '../membership/membersQuery';
import { sharePanelT } from '../texts/shareTexts';
import { friendsToPick } from './friendsToPick';
import { type ComputerChoice, initialChoice, withToggled } from './memberComputers';
import { memberFailureText, removeFromChat, rosterAfterFailure } from './memberWrites';

/**
 * The name is already resolved for display: an empty one has been replaced by the email address,
 * or by an empty text.
 */
type FriendToAdd = Pick<Friend, 'username' | 'avatar'> & { readonly id: string; readonly name: string };

type AddPeopleState = {
  load: 'loading' | 'ready' | 'failed';
  roster: readonly MemberRow[];
  friends: readonly FriendToAdd[];
  /** Null if the computers couldn't be loaded: then none are shared. */
  computers: { record: MemberComputers; choice: ComputerChoice } | null;
  /**
   * May still hold ids of friends who have joined meanwhile; newPeople filters them out.
   */
  pickedIds: readonly string[];
  showsHistory: boolean;
  /**
   * True while a change of members waits or runs. Sharing computers has its own flag below.
   */
  busy: boolean;
  isSharingComputers: boolean;
  error: string;
};

const INITIAL_STATE: AddPeopleState = {
  load: 'loading',
  roster: [],
  friends: [],
  computers: null,
  pickedIds: [],
  showsHistory: true,
  busy: false,
  isSharingComputers: false,
  error: '',
};

/**
 * The first entry of an id wins and the order of the list is kept, because a Map iterates in the
 * order of insertion. The owner is left out.
 */
function withoutDuplicates(friends: readonly Friend[] | null | undefined, ownerId: string): FriendToAdd[] {
  const byId = new Map<string, FriendToAdd>();
  for (const { user_id: id, name, email, username, avatar } of friendsToPick(friends)) {
    if (id !== ownerId && !byId.has(id)) byId.set(id, { id, name: name || email || '', username, avatar });
  }
  return [...byId.values()];
}

/** Friends who aren't in the chat yet. */
export const candidates = ({ friends, roster }: Pick<AddPeopleState, 'friends' | 'roster'>) =>
  friends.filter(({ id }) => !roster.some(({ user_id }) => user_id === id));

/**
 * Goes through the candidates and not the picked ids, so somebody who was picked but has joined
 * since is not sent again.
 */
export const newPeople = (state: AddPeopleState) =>
  candidates(state).filter(({ id }) => state.pickedIds.includes(id));

type Surroundings = {
  ownerId: string;
  queries: QueryClient;
  /** `count` friends were added. `isDone`: everything is saved and the sheet can close. */
  onAdded: (count: number, isDone: boolean) => void;
  /** For failures after the sheet was closed. */
  onLateFailure: (text: string) => void;
};

/** The state and actions of the sheet in which an owner adds friends to a chat and lends them computers. */
export function createAddPeople(
  conversationId: string,
  { ownerId, queries, onAdded, onLateFailure }: Surroundings,
) {
  const state = createStore(INITIAL_STATE);
  const set = (next: Partial<AddPeopleState>) => state.set({ ...state.get(), ...next });
  let isOpen = false;
  // Number of the latest load. If load 2 starts while load 1 is waiting, the answer to load 1 no
  // longer matches and is dropped.
  let newestLoad = 0;
  /** The members as the server knows them; the shown ones may contain unconfirmed changes. */
  let savedRoster: readonly MemberRow[] = [];
  // The account can change while a request runs. An answer that belongs to this owner must then
  // not reach the caches or messages of another user.
  const ownerIsSignedIn = () => session.getUserId() === ownerId;
  const isLive = () => isOpen && ownerIsSignedIn();
  /**
   * Failures are also reported after the sheet was closed, because the owner must not believe that somebody
   * has lost access.
   */
  const reportFailure = (error: string, restored: Partial<AddPeopleState>) => {
    // The restored values and the error are set together, so the sheet doesn't show the text
    // beside the failed change.
    if (isLive()) set({ ...restored, error });
    else if (ownerIsSignedIn()) onLateFailure(error);
  };

  async function load() {
    newestLoad += 1;
    const loadNumber = newestLoad;
    set({ load: 'loading', error: '' });
    await read(() => isLive() && loadNumber === newestLoad);
  }

  // Tries once and calls itself again after a temporary failure, with earlierFailures raised by
  // one. There is no limit to the tries here; they end with an answer, a lasting failure, or
  // isWanted returning false.
  async function read(isWanted: () => boolean, earlierFailures = 0) {
    try {
      // One rejected request fails the whole attempt. A lasting failure of the computers becomes
      // null instead, so that friends can still be added; a temporary one is thrown on, so that
      // all three are asked again.
      const [people, lists, record] = await Promise.all([
        api.getConversationMembers(conversationId, { ownerId }),
        api.listFriends({ ownerId }),
        api.getMemberComputers(conversationId, { ownerId }).catch((failure: unknown) => {
          if (isTemporaryFailure(failure)) throw failure;
          return null;
        }),
      ]);
      if (!isWanted()) return;
      // An answer without a role is accepted. Another role than owner ends the load with no error
      // text and no retry.
      if (people.my_role && people.my_role !== 'owner') return set({ load: 'failed' });
      const roster = memberRoster(people) ?? [];
      savedRoster = roster;
      // Computers stay null unless their record names the user as owner, and toggleComputer then
      // does nothing.
      set({
        load: 'ready',
        roster,
        friends: withoutDuplicates(lists.friends, ownerId),
        computers:
          record?.my_role === 'owner' ? { record, choice: initialChoice(record, roster.length > 0) } : null,
      });
    } catch (failure) {
      if (!isWanted()) return;
      const isTemporary = isTemporaryFailure(failure);
      const isNotShareable = apiErrorCode(failure) === 'NOT_SHAREABLE';
      // The first temporary failure isn't shown, because a retry follows.
      if (!isTemporary || earlierFailures > 0)
        set({ load: 'failed', error: isNotShareable ? sharePanelT().notShareable : '' });
      if (!isTemporary) return;
      await waitForRetry(earlierFailures + 1);
      // The sheet may have been closed, or a newer load started, during the wait.
      if (isWanted()) await read(isWanted, earlierFailures + 1);
    }
  }

  const runInTurn = createQueue();
  // Counts waiting changes too, because it is raised before the change enters the queue.
  let runningWrites = 0;

  /** `expected` is shown until the last running request has ended. Returns null after a failure. */
  function changeMembers<T extends { roster: readonly MemberRow[] | null }>(
    change: () => Promise<T>,
    expected?: readonly MemberRow[],
  ): Promise<T | null> {
    runningWrites += 1;
    // Without an expected roster, as when adding, the shown one stays until the answer arrives.
    set({ busy: true, error: '', ...(expected && { roster: expected }) });
    return runInTurn(async () => {
      try {
        const answer = await change();
        if (ownerIsSignedIn()) announceMembersChanged(queries, conversationId);
        // An answer without members counts as success, so the expected roster is taken as saved.
        savedRoster = answer.roster ?? expected ?? savedRoster;
        // With two quick changes the counter is 2 when the first ends, so the shown roster keeps
        // the second change. The second finds 1 and shows what was saved.
        if (isLive() && runningWrites === 1) set({ roster: savedRoster });
        return answer;
      } catch (failure) {
        // After a refusal this is null and the last confirmed roster comes back.
        savedRoster = (await rosterAfterFailure(failure, conversationId, ownerId)) ?? savedRoster;
        reportFailure(memberFailureText(failure), { roster: savedRoster });
        return null;
      } finally {
        runningWrites -= 1;
        set({ busy: runningWrites > 0 });
      }
    });
  }

  /**
   * Before the chat has members, the choice of computers isn't saved at once, but together with the first
   * members.
   */
  const savesComputersAtOnce = () => {
    const { computers, roster } = state.get();
    return computers?.record.set === true || roster.length > 0;
  };

  /**
   * A request without an answer may have been carried out, so this asks which computers are shared. Null if
   * the server has refused the change or doesn't answer.
   */
  async function computersAfterFailure(failure: unknown): Promise<AddPeopleState['computers']> {
    if (!isUnanswered(failure)) return null;
    const options = { ownerId, timeoutMs: SHORT_TIMEOUT_MS };
    const record = await api.getMemberComputers(conversationId, options).catch(() => null);
    return record && { record, choice: initialChoice(record, state.get().roster.length > 0) };
  }

  // Shows the choice first and then saves it. Returns false only if saving failed; with no
  // computers loaded there is nothing to save, which counts as success.
  async function shareComputers(choice: ComputerChoice, before: ComputerChoice): Promise<boolean> {
    const { computers } = state.get();
    if (!computers) return true;
    set({ computers: { ...computers, choice }, isSharingComputers: true, error: '' });
    try {
      const record = await api.putMemberComputers(conversationId, choice, { ownerId });
      if (isLive()) set({ computers: { record, choice } });
      return true;
    } catch (failure) {
      // What the server reports wins over the earlier choice, because the request may have been
      // carried out.
      const shared = (await computersAfterFailure(failure)) ?? { ...computers, choice: before };
      reportFailure(sharePanelT().saveFailed, { computers: shared });
      return false;
    } finally {
      // Also runs after the sheet was closed. The store outlives the sheet, and a flag left at
      // true would block toggling when it is opened again.
      set({ isSharingComputers: false });
    }
  }

  return {
    state,
    load: () => void load(),
    // Returns the function that closes the sheet. Closing doesn't cancel requests, but their
    // answers are no longer shown. Picked friends and the history setting stay in the store.
    open(): () => void {
      isOpen = true;
      void load();
      return () => {
        isOpen = false;
      };
    },
    togglePicked(id: string) {
      const { pickedIds } = state.get();
      set({ pickedIds: pickedIds.includes(id) ? pickedIds.filter((one) => one !== id) : [...pickedIds, id] });
    },
    setShowsHistory: (showsHistory: boolean) => set({ showsHistory }),

    async add() {
      const people = newPeople(state.get());
      const { showsHistory, computers, busy } = state.get();
      if (!people.length || busy) return;
      // Must be read before the members change. With no saved choice and an empty roster this is
      // true; once the first friend is in the roster it would be false, and the choice would never
      // be sent.
      const sharesComputersToo = !savesComputersAtOnce();
      const answer = await changeMembers(async () => {
        const added = await api.addConversationMembers(
          conversationId,
          {
            user_ids: people.map(({ id }) => id),
            role: 'viewer',
            history: showsHistory ? 'all' : 'new',
          },
          { ownerId },
        );
        // Counts whom the server has added: if three were sent and it lists two, the count is 2.
        // Without a list, the number sent is used.
        return { roster: memberRoster(added), count: added?.added?.length ?? people.length };
      });
      if (!answer || !isLive()) return;
      set({ pickedIds: [] });
      let isDone = true;
      // If this fails, no computers are shared.
      if (sharesComputersToo && computers)
        isDone = await shareComputers(computers.choice, { cloud: false, devices: [] });
      // The friends are reported even if sharing the computers failed; isDone is then false. The
      // sheet may have closed during that request, hence the second check.
      if (isLive()) onAdded(answer.count, isDone);
    },

    setRole: (userId: string, role: MemberRole) =>
      void changeMembers(
        async () => ({
          roster: memberRoster(
            await api.setConversationMemberRole(conversationId, userId, role, { ownerId }),
          ),
        }),
        state.get().roster.map((one) => (one.user_id === userId ? { ...one, role } : one)),
      ),

    remove(userId: string) {
      // This roster, from before the removal, is also what removeFromChat filters if the member
      // has already left.
      const { roster } = state.get();
      void changeMembers(
        async () => ({ roster: await removeFromChat(conversationId, userId, ownerId, roster) }),
        roster.filter((one) => one.user_id !== userId),
      );
    },

    toggleComputer(id: string) {
      const { computers, isSharingComputers } = state.get();
      // One request at a time, because each sends the whole choice and remembers the one before it
      // for a failure.
      if (!computers || isSharingComputers) return;
      const choice = withToggled(computers.choice, id);
      if (savesComputersAtOnce()) void shareComputers(choice, computers.choice);
      else set({ computers: { ...computers, choice } });
    },
  };
}

export type AddPeople = ReturnType<typeof createAddPeople>;
