import { useEffect, useState } from 'react';
import { createRest } from './fingerRest';

/**
 * Says whether a press can be meant for what has come up by itself. Null: nothing has. `shared`: by things that move each
 * other when they come.
 */
export function useTimeToRead(shown: unknown, shared?: ReturnType<typeof createRest>): () => boolean {
  const [own] = useState(createRest);
  const rest = shared ?? own;
  useEffect(() => {
    if (shown !== null) rest.begin();
  }, [shown, rest]);
  return rest.isOver;
}
