/*
 * Keeps a copy of the current user's chat activities on the device and restores it when that user
 * is activated. Changes of the store start a timer, whose write turns the newest activities into
 * one JSON text and saves it under the user's key. Nothing is written until the stored activities
 * are loaded, because the store would otherwise replace them with the few that arrived meanwhile.
 * Activation, deactivation and clearing first reset the shared timer and marks, and raise a
 * counter that makes older reads void.
 */
import { isIncognitoChat } from '@/cache/incognitoChats';
import { PERSISTED_THINKING_SUMMARY_LIMIT } from '@/cache/messages/persistedCopies';
import { sanitizePersistedTools } from '@/cache/messages/persistedTools';
import { storedJson } from '@/cache/storedJson';
import { normalizeSteers } from '@/conversations/reply/steerPoints';
import { planItem } from '@/conversations/reply/streamEvents';
import { toolRow } from '@/conversations/reply/toolRows';
import { clamp } from '@/lib/clamp';
import { ImmutableMap } from '@/lib/immutableMap';
import { isRecord } from '@/lib/isRecord';
import { createQueue } from '@/lib/queue';
import { flag, list, number, record, text } from '@/lib/readers';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { MAX_TEXT_LENGTH } from '@/platform/storage/textStorage';
import {
  activityDetails,
  activityPhase,
  activityStore,
  type ChatActivity,
  type ChatActivitySnapshot,
  NO_ACTIVITIES,
  NO_REPLY,
} from './activityStore';
import { localEchoIds, preparingMessages } from './localSends';
import { isPendingSession, partialBehindIds, stopMarks } from './turnMarks';

const KEY = '@duriv/chat-activity/v1/';
const VERSION = 1;
const MAX_STORED_ACTIVITIES = 20;
const MAX_STORED_TEXT = 200_000;
/** A stored reply counts as running for this long after its last event. */
const STILL_RUNNING_MS = 90_000;

/**
 * Slow phones write less often: if turning the activities into JSON took 100 ms, the next write comes after
 * 40 times as long, which is 4 seconds.
 */
const COST_FACTOR = 40;
const MIN_THROTTLE_MS = 1500;
const MAX_THROTTLE_MS = 20_000;

/**
 * A cost of 10 ms gives 400, which is raised to the minimum of 1500; 600 ms gives 24,000, which is
 * cut to 20,000. A cost that is negative or not finite counts as 0 and so gives the minimum.
 */
export function costAwareDelay(cost: number, min: number, factor: number, max: number): number {
  const validCost = Number.isFinite(cost) && cost > 0 ? cost : 0;
  return clamp(Math.round(validCost * factor), min, max);
}

let lastJsonMs = 0;
export const persistThrottleMs = () =>
  costAwareDelay(lastJsonMs, MIN_THROTTLE_MS, COST_FACTOR, MAX_THROTTLE_MS);

const readReply = record(
  {},
  {
    text,
    steers: normalizeSteers,
    thinking: text,
    thinkingDuration: number,
    thinkingTruncated: flag,
    plan: list(planItem),
    tools: list(toolRow),
  },
);

/** JSON of activities that haven't changed since the last write. */
const storedTexts = new WeakMap<ChatActivity, string>();

/**
 * The cache goes by object identity, so an activity must be replaced, as patchActivity does, and
 * never changed in place: its old JSON would be stored again.
 */
function storedText(activity: ChatActivity): string {
  const cached = storedTexts.get(activity);
  if (cached) return cached;
  const { reply } = activity;
  const { thinking = '', tools = [] } = reply;
  // Only the stored copy is shortened. The earlier truncation flag is kept because restored
  // thinking is already cut to the limit and no longer looks too long.
  const json = storedJson({
    ...activity,
    reply: {
      ...reply,
      text: reply.text.slice(0, MAX_STORED_TEXT),
      thinking: thinking.slice(0, PERSISTED_THINKING_SUMMARY_LIMIT),
      thinkingTruncated: reply.thinkingTruncated || thinking.length > PERSISTED_THINKING_SUMMARY_LIMIT,
      tools: sanitizePersistedTools(tools) ?? [],
    },
  });
  storedTexts.set(activity, json);
  return json;
}

/**
 * Incognito chats are removed before the newest twenty are taken, so they don't use up places.
 */
function storedSnapshot({ cursor, activities }: ChatActivitySnapshot): string {
  const newest = activities
    .values()
    .filter(({ conversationId }) => !isIncognitoChat(conversationId))
    .sort((a, b) => b.updatedAt - a.updatedAt)
    .slice(0, MAX_STORED_ACTIVITIES);
  const entries: string[] = [];
  let remainingLength = MAX_TEXT_LENGTH;
  for (const activity of newest) {
    const entry = `${JSON.stringify(activity.conversationId)}:${storedText(activity)}`;
    // The 1 is for the comma: an entry of 9 characters just fits a remainder of 10. The first
    // entry that doesn't fit ends the list, so no older activity is stored in place of a newer
    // one.
    remainingLength -= entry.length + 1;
    if (remainingLength < 0) break;
    entries.push(entry);
  }
  // Joined by hand, since the entries are JSON already and cached texts can be used as they are.
  return `{"version":${VERSION},"cursor":${JSON.stringify(cursor)},"activities":{${entries.join()}}}`;
}

const writeInTurn = createQueue();
let lastWritten: ChatActivitySnapshot | null = null;
let pendingWrite: { timer: ReturnType<typeof setTimeout>; dueAt: number } | null = null;

function cancelPendingWrite() {
  if (pendingWrite) clearTimeout(pendingWrite.timer);
  pendingWrite = null;
}

async function writePersistedSnapshot(): Promise<void> {
  const snapshot = activityStore.get();
  const { userId, hydrated } = snapshot;
  if (!userId || !hydrated || snapshot === lastWritten) return;
  // Marked before the write ends, so that a second call meanwhile doesn't write the same snapshot
  // again.
  lastWritten = snapshot;
  const startedAt = performance.now();
  const contents = storedSnapshot(snapshot);
  lastJsonMs = performance.now() - startedAt;
  await writeInTurn(async () => {
    try {
      await keyValueStorage.setItem(KEY + userId, contents);
    } catch {
      // After a failure the snapshot may be written again, unless a newer one has taken the mark.
      if (lastWritten === snapshot) lastWritten = null;
    }
    // If the user has signed out meanwhile, their activities must not stay on the device.
    if (activityStore.get().userId !== userId) await keyValueStorage.removeItem(KEY + userId).catch(() => {});
  });
}

function schedulePersist(delay: number) {
  const dueAt = Date.now() + delay;
  // The earlier time wins, so steady streaming can't postpone the write forever. With a timer due
  // at 1500 ms, a change at 1000 ms that could wait until 2500 changes nothing, but a turn that
  // ends at 1200 ms replaces the timer.
  if (pendingWrite && pendingWrite.dueAt <= dueAt) return;
  cancelPendingWrite();
  const timer = setTimeout(() => {
    pendingWrite = null;
    writePersistedSnapshot();
  }, delay);
  pendingWrite = { timer, dueAt };
}

/**
 * True if a conversation has left the set: from c1 and c2 to c2 alone, but not when one is only
 * added.
 */
function turnEnded(previous: ChatActivitySnapshot, next: ChatActivitySnapshot): boolean {
  if (previous.streamingIds === next.streamingIds) return false;
  return [...previous.streamingIds].some((id) => !next.streamingIds.has(id));
}

let lastSnapshot = activityStore.get();
activityStore.subscribe(() => {
  const previous = lastSnapshot;
  const next = activityStore.get();
  // Must come before the return below, or the next change would be compared with an outdated
  // snapshot.
  lastSnapshot = next;
  const changed = previous.activities !== next.activities || previous.cursor !== next.cursor;
  // Loading the stored activities and changing the user also replace the activities, but neither
  // calls for a write.
  if (!changed || !next.hydrated || !previous.hydrated || previous.userId !== next.userId) return;
  schedulePersist(turnEnded(previous, next) ? 0 : persistThrottleMs());
});

export async function flushChatActivityPersistence(): Promise<void> {
  cancelPendingWrite();
  await writePersistedSnapshot();
}

function restoredReply(stored: unknown): ChatActivity['reply'] {
  const reply = readReply(stored);
  return {
    text: reply?.text ?? '',
    steers: reply?.steers ?? undefined,
    thinking: reply?.thinking ?? undefined,
    thinkingDuration: reply?.thinkingDuration ?? undefined,
    thinkingTruncated: reply?.thinkingTruncated ?? undefined,
    plan: reply?.plan ?? undefined,
    tools: reply?.tools ?? undefined,
  };
}

/**
 * Never restores an activity as streaming, so the set of streaming ids needs no change. Without a
 * readable date, the activity counts as last changed in 1970, and an unknown phase becomes idle.
 */
function restoredActivity(conversationId: string, stored: unknown): ChatActivity | undefined {
  if (!isRecord(stored)) return undefined;
  const details = activityDetails(stored) ?? {};
  const updatedAt = number(stored.updatedAt) ?? 0;
  const phase = activityPhase(stored.phase) ?? 'idle';
  const activity: ChatActivity = {
    ...details,
    conversationId,
    phase,
    isStreaming: false,
    updatedAt,
    reply: restoredReply(stored.reply),
  };
  if (phase === 'idle' || phase === 'offline') return activity;
  // A message without a session on the server was never confirmed, and is kept by the outbox.
  const isConfirmed = details.sessionId !== undefined && !isPendingSession(details.sessionId);
  if (isConfirmed && Date.now() - updatedAt <= STILL_RUNNING_MS) {
    return { ...activity, phase: 'offline' };
  }
  return { ...activity, ...NO_REPLY, phase: 'idle', lastUserMessage: undefined };
}

/**
 * Missing or damaged contents give an empty record, so that activation still completes and later
 * changes can be written.
 */
async function readStored(userId: string): Promise<Record<string, unknown>> {
  try {
    const stored: unknown = JSON.parse((await keyValueStorage.getItem(KEY + userId)) ?? 'null');
    return isRecord(stored) ? stored : {};
  } catch {
    return {};
  }
}

/** Increases when the user changes, so that a late read of the last user's activities is ignored. */
let generation = 0;

function resetLocalState() {
  generation += 1;
  cancelPendingWrite();
  localEchoIds.clear();
  preparingMessages.clear();
  stopMarks.clear();
}

/** Replies that were running when the app ended are "offline" until the server is asked. */
export async function activateChatActivityUser(userId: string): Promise<void> {
  const current = activityStore.get();
  if (current.userId === userId && current.hydrated) return;
  resetLocalState();
  const startedIn = generation;
  // Set before the read, so that messages sent meanwhile are recorded for the new user.
  activityStore.set({ ...NO_ACTIVITIES, userId });

  const { cursor, activities } = await readStored(userId);
  if (startedIn !== generation) return;
  const restored = Object.entries(isRecord(activities) ? activities : {}).flatMap(([id, stored]) => {
    const activity = restoredActivity(id, stored);
    return activity ? [[id, activity] as const] : [];
  });
  // Read again after the wait. The live activities come last in the list below and so replace
  // stored ones of the same conversation.
  const live = activityStore.get();
  activityStore.set({
    ...live,
    hydrated: true,
    cursor: text(cursor) ?? null,
    activities: ImmutableMap.of([...restored, ...live.activities]),
  });
}

export function deactivateChatActivityUser() {
  resetLocalState();
  partialBehindIds.clear();
  activityStore.set(NO_ACTIVITIES);
}

/**
 * Removes the activities of all users, not just the current one. Deactivating first prevents new
 * writes, and the removal waits its turn behind those already queued. A failure is ignored.
 */
export async function clearPersistedChatActivityCaches(): Promise<void> {
  deactivateChatActivityUser();
  await writeInTurn(async () => {
    const keys = (await keyValueStorage.getAllKeys()).filter((key) => key.startsWith(KEY));
    if (keys.length) await keyValueStorage.removeMany(keys);
  }).catch(() => {});
}
