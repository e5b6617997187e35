import { forEachSafely } from '@/lib/faults';

/** What a chat's composer holds right now. */
export type ComposerDraft = { chat: string | null | undefined; text: string };

type RegisteredComposer = {
  readDraft(): ComposerDraft;
  /** The composer's text field, to be compared with the focused one. */
  readInput?(): unknown;
};

const holds = new Set<string>();
const composers = new Map<string, RegisteredComposer>();
let inputAt = 0;

/** Forbids a switch to a new version while the key is held, for example by a running recording. */
export function holdUpdate(key: string, on: boolean) {
  if (on) holds.add(key);
  else holds.delete(key);
}

let works = 0;

/** Forbids it until the work has ended, however it ends. */
export async function holdWhile<T>(work: () => Promise<T>): Promise<T> {
  works += 1;
  const key = `work:${works}`;
  holdUpdate(key, true);
  try {
    return await work();
  } finally {
    holdUpdate(key, false);
  }
}

export const holdsSet = () => holds.size > 0;

/** Gives the function that takes the composer back out, unless a newer one stands under the key by then. */
export function registerUpdateDraft(
  key: string,
  readDraft: RegisteredComposer['readDraft'],
  readInput?: RegisteredComposer['readInput'],
) {
  const composer: RegisteredComposer = { readDraft, readInput };
  composers.set(key, composer);
  return () => {
    if (composers.get(key) === composer) composers.delete(key);
  };
}

export const registeredComposers = (): ReadonlyMap<string, RegisteredComposer> => composers;

/** Unsent texts by conversation, as typed. */
export function currentDrafts(): Map<string, string> {
  const drafts = new Map<string, string>();
  forEachSafely(composers.values(), ({ readDraft }) => {
    const { chat, text } = readDraft();
    if (chat && text.trim()) drafts.set(chat, text);
  });
  return drafts;
}

/** Somebody would lose something by a switch now. */
export const updateHeld = () => holdsSet() || currentDrafts().size > 0;

export function markUserActive() {
  inputAt = Date.now();
}

/** The latest touch or typing, 0 before the first. */
export const lastInputAt = () => inputAt;
