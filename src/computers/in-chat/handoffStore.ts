import { replaceEqualDeep } from '@tanstack/react-query';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { createStore, type Store } from '@/lib/store';

/** A hand-off: the assistant waits until the user has done something on a linked computer. */
export type LocalHandoff = {
  readonly id: string;
  readonly device_id: string;
  readonly computer: string;
  readonly reason: string;
};

type ById<T> = ReadonlyMap<string, T>;
/** `handoff` is null if the assistant no longer waits. */
type HandoffReport = { readonly handoff: LocalHandoff | null; readonly at: number };

/** A map with more entries is emptied before the next one is added. */
const MAX_ENTRIES = 200;
const REQUEST_LIFETIME_MS = 15_000;

const reportsFromTranscripts = createStore<ById<HandoffReport>>(new Map());
const reportsFromSteps = createStore<ById<HandoffReport>>(new Map());
/** How many screens show each chat. */
const openChats = createStore<ById<number>>(new Map());

/** Undefined removes the entry. */
function setEntry<T>(store: Store<ById<T>>, key: string, value: T | undefined) {
  const entries = store.get();
  if (value === undefined && !entries.has(key)) return;
  const next = new Map(entries.size > MAX_ENTRIES ? [] : entries);
  if (value === undefined) next.delete(key);
  else next.set(key, value);
  store.set(next);
}

const stepKey = (conversationId: string, deviceId: string) => `${conversationId}:${deviceId}`;

/** Reports the hand-off that a chat's newest message asks for; null for none. */
export function showLocalHandoff(conversationId: string, handoff: LocalHandoff | null, at = Date.now()) {
  const last = reportsFromTranscripts.get().get(conversationId);
  const isSame = last && replaceEqualDeep(last.handoff, handoff) === last.handoff;
  if (isSame) return;
  setEntry(reportsFromTranscripts, conversationId, { handoff, at });
}

/** Reports whether a live tool step waits for the user; null if it doesn't. */
export function stepLocalHandoff(conversationId: string, deviceId: string, handoff: LocalHandoff | null) {
  if (conversationId && deviceId) {
    setEntry(reportsFromSteps, stepKey(conversationId, deviceId), { handoff, at: Date.now() });
  }
}

/** Returns a function that marks the chat as closed. */
export function openLocalHandoffChat(conversationId: string): () => void {
  const changeCount = (by: 1 | -1) => {
    const count = (openChats.get().get(conversationId) ?? 0) + by;
    setEntry(openChats, conversationId, count || undefined);
  };
  changeCount(1);
  return () => changeCount(-1);
}

export const useHandoffChatOpen = (conversationId: string): boolean =>
  openChats.use((all) => all.has(conversationId));

/** If the transcript and the live tool steps differ, the newer one counts. */
export function useLocalHandoff(conversationId: string, deviceId: string): LocalHandoff | null {
  const fromTranscript = reportsFromTranscripts.use((all) => all.get(conversationId));
  const fromSteps = reportsFromSteps.use((all) => all.get(stepKey(conversationId, deviceId)));
  const newest =
    fromSteps && (!fromTranscript || fromSteps.at > fromTranscript.at) ? fromSteps : fromTranscript;
  const handoff = newest?.handoff;
  if (!handoff || !conversationId || !deviceId) return null;
  return !handoff.device_id || handoff.device_id === deviceId ? handoff : null;
}

/**
 * Messages that a computer's page asks the chat to send. They expire after seconds, because the user no
 * longer expects them then.
 */
function createExpiringRequests() {
  const requests = createStore<ById<{ computer: string; at: number }>>(new Map());
  const read = (conversationId: string): string => {
    const request = requests.get().get(conversationId);
    return request && Date.now() - request.at < REQUEST_LIFETIME_MS ? request.computer : '';
  };
  return {
    read,
    add(conversationId: string, computer: string) {
      if (conversationId && computer) setEntry(requests, conversationId, { computer, at: Date.now() });
    },
    take(conversationId: string): string {
      const computer = read(conversationId);
      setEntry(requests, conversationId, undefined);
      return computer;
    },
    subscribe: requests.subscribe,
    clear: () => requests.set(new Map()),
  };
}

const doneRequests = createExpiringRequests();
const handbackRequests = createExpiringRequests();

export const askHandoffDone = doneRequests.add;
/** Returns the id of the computer on which the user has finished the hand-off; empty if there is none. */
export const handoffDoneAsk = doneRequests.read;
export const takeHandoffDoneAsk = doneRequests.take;

/** The user has given the cloud browser back, but the assistant's reply has ended: a message makes it continue. */
export const askCloudHandback = (conversationId: string) => handbackRequests.add(conversationId, 'cloud');
export const takeCloudHandbackAsk = (conversationId: string) => handbackRequests.take(conversationId) !== '';

export function subscribeHandoffAsks(listener: () => void): () => void {
  return combineUnsubscribes(doneRequests.subscribe(listener), handbackRequests.subscribe(listener));
}

export function resetLocalHandoffs() {
  reportsFromTranscripts.set(new Map());
  reportsFromSteps.set(new Map());
  doneRequests.clear();
  handbackRequests.clear();
}
