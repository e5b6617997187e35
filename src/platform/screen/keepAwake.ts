import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import { useEffect, useState } from 'react';

let users = 0;

function nextTag() {
  users += 1;
  return `duriv-awake-${users}`;
}

/**
 * Tags that couldn't be released because the app had no window. Android still counts them, and a new tag has
 * no effect until they are released.
 */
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

/** Each component has its own tag, so that none turns off what another still needs. */
export function useKeepAwakeWhile(condition: boolean) {
  const [tag] = useState(nextTag);
  useEffect(() => {
    if (!condition) return;
    const held = hold(tag);
    held.catch(() => {});
    return () => {
      held.then(() => release(tag)).catch(() => {});
    };
  }, [condition, tag]);
}
