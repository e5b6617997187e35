import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import { useEffect, useState } from 'react';

let tagCount = 0;

function nextTag() {
  tagCount += 1;
  return `duriv-awake-${tagCount}`;
}

/**
 * Tags that couldn't be released because the app had no window. Android still counts them, and a new tag has
 * no effect until they are released.
 */
const unreleasedTags = new Set<string>();

async function release(tag: string) {
  unreleasedTags.add(tag);
  await deactivateKeepAwake(tag);
  unreleasedTags.delete(tag);
}

async function activate(tag: string) {
  for (const unreleased of unreleasedTags) await release(unreleased).catch(() => {});
  await activateKeepAwakeAsync(tag);
}

/** Each component has its own tag, so that none turns off what another still needs. */
export function useKeepAwakeWhile(condition: boolean) {
  const [tag] = useState(nextTag);
  useEffect(() => {
    if (!condition) return;
    const activation = activate(tag);
    activation.catch(() => {});
    return () => {
      activation.then(() => release(tag)).catch(() => {});
    };
  }, [condition, tag]);
}
