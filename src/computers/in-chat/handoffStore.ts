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
type HandoffReport = { readonly handoff: LocalHandoff | null; readonly at: number };

const MOST_KEPT = 200;
const ASK_LIFE_MS = 15_000;

const reportsFromTranscripts = createStore<ById<HandoffReport>>(new Map());
const reportsFromSteps = createStore<ById<HandoffReport>>(new Map());
const openChats = createStore<ById<number>>(new Map());

function put<T>(store: Store<ById<T>>, key: string, value: T | undefined) {
  const known = store.get();
  if (value === undefined && !known.has(key)) return;
  const next = new Map(known.size > MOST_KEPT ? [] : known);
  if (value === undefined) next.delete(key);
  else next.set(key, value);
  store.set(next);
}

const stepKey = (conversationId: string, deviceId: string) => `${conversationId}:${deviceId}`;

export function showLocalHandoff(conversationId: string, handoff: LocalHandoff | null, at = Date.now()) {
  const known = reportsFromTranscripts.get().get(conversationId);
  if (known && replaceEqualDeep(known.handoff, handoff) === known.handoff) return;
  put(reportsFromTranscripts, conversationId, { handoff, at });
}

export function stepLocalHandoff(conversationId: string, deviceId: string, handoff: LocalHandoff | null) {
  if (conversationId && deviceId) {
    put(reportsFromSteps, stepKey(conversationId, deviceId), { handoff, at: Date.now() });
  }
}

/** Returns a function that marks the chat as closed. */
export function openLocalHandoffChat(conversationId: string): () => void {
  const add = (count: number) =>
    put(openChats, conversationId, (openChats.get().get(conversationId) ?? 0) + count || undefined);
  add(1);
  return () => add(-1);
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
  const asks = createStore<ById<{ computer: string; at: number }>>(new Map());
  const read = (conversationId: string): string => {
    const ask = asks.get().get(conversationId);
    return ask && Date.now() - ask.at < ASK_LIFE_MS ? ask.computer : '';
  };
  return {
    read,
    add(conversationId: string, computer: string) {
      if (conversationId && computer) put(asks, conversationId, { computer, at: Date.now() });
    },
    take(conversationId: string): string {
      const computer = read(conversationId);
      put(asks, conversationId, undefined);
      return computer;
    },
    subscribe: asks.subscribe,
    clear: () => asks.set(new Map()),
  };
}

const doneAsks = createExpiringRequests();
const handbackAsks = createExpiringRequests();

export const askHandoffDone = doneAsks.add;
/** Returns the id of the computer on which the user has finished the hand-off; empty if there is none. */
export const handoffDoneAsk = doneAsks.read;
export const takeHandoffDoneAsk = doneAsks.take;

export const askCloudHandback = (conversationId: string) => handbackAsks.add(conversationId, 'cloud');
export const takeCloudHandbackAsk = (conversationId: string) => handbackAsks.take(conversationId) !== '';

export function subscribeHandoffAsks(listener: () => void): () => void {
  return combineUnsubscribes(doneAsks.subscribe(listener), handbackAsks.subscribe(listener));
}

export function resetLocalHandoffs() {
  reportsFromTranscripts.set(new Map());
  reportsFromSteps.set(new Map());
  doneAsks.clear();
  handbackAsks.clear();
}
