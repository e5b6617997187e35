import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import { useEffect, useState } from 'react';

let users = 0;

function nextTag() {
  users += 1;
  return `duriv-awake-${users}`;
}

/** Tags that ended while the app had no window: Android still counts them, and then no new one keeps the display on. */
const left = new Set<string>();

async function release(tag: string) {
  left.add(tag);
  await deactivateKeepAwake(tag);
  left.delete(tag);
}

async function hold(tag: string) {
  for (const old of left) await release(old).catch(() => {});
  await activateKeepAwakeAsync(tag);
}

/** Keeps the display on while the condition holds. Every user has a tag: one that ends leaves the others theirs. */
export function useKeepAwakeWhile(condition: boolean) {
  const [tag] = useState(nextTag);
  useEffect(() => {
    if (!condition) return;
    // A device that refuses only lets its display go dark.
    const held = hold(tag);
    held.catch(() => {});
    return () => {
      held.then(() => release(tag)).catch(() => {});
    };
  }, [condition, tag]);
}
