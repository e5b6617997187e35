import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import { useEffect, useState } from 'react';

let users = 0;

function nextTag() {
  users += 1;
  return `duriv-awake-${users}`;
}

/** Keeps the display on while the condition holds. Every user has a tag: one that ends leaves the others theirs. */
export function useKeepAwakeWhile(condition: boolean) {
  const [tag] = useState(nextTag);
  useEffect(() => {
    if (!condition) return;
    // A device that refuses only lets its display go dark.
    const activated = activateKeepAwakeAsync(tag).catch(() => {});
    return () => {
      activated.then(() => deactivateKeepAwake(tag)).catch(() => {});
    };
  }, [condition, tag]);
}
