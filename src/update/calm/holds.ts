import { forEachSafely } from '@/lib/faults';

export type ComposerDraft = { chat: string | null | undefined; text: string };

type RegisteredComposer = {
  readDraft(): ComposerDraft;
  /** Returns the composer's text field, to compare it with the focused one. */
  readInput?(): unknown;
};

const holds = new Set<string>();
const composers = new Map<string, RegisteredComposer>();
let inputAt = 0;

/** While any key is held, for example by a recording, the app doesn't restart into a new version. */
export function holdUpdate(key: string, on: boolean) {
  if (on) holds.add(key);
  else holds.delete(key);
}

let lastWorkId = 0;

/** Prevents restarts until the work is done. */
export async function holdAppUpdateWhile<T>(work: () => Promise<T>): Promise<T> {
  lastWorkId += 1;
  const key = `work:${lastWorkId}`;
  holdUpdate(key, true);
  try {
    return await work();
  } finally {
    holdUpdate(key, false);
  }
}

export const hasHolds = () => holds.size > 0;

/**
 * Registers a composer, whose unsent text prevents restarts. Returns the function that unregisters the composer,
 * unless a newer composer has taken the key.
 */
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

export function currentDrafts(): Map<string, string> {
  const drafts = new Map<string, string>();
  forEachSafely(composers.values(), ({ readDraft }) => {
    const { chat, text } = readDraft();
    if (chat && text.trim()) drafts.set(chat, text);
  });
  return drafts;
}

/** Unsent text prevents restarts, too. */
export const updateHeld = () => hasHolds() || currentDrafts().size > 0;

export function markUserActive() {
  inputAt = Date.now();
}

export const lastInputAt = () => inputAt;
