import { useCallback, useRef, useState } from 'react';
import { type CitePageSet, replyCitePages } from './citePages';

/** What the sheet of a reply's sources shows. `reply` is the repaired text of the reply. */
export function useCitePopover(reply: string) {
  const [pages, setPages] = useState<CitePageSet | null>(null);
  const current = useRef(reply);
  current.current = reply;
  const lastTap = useRef(0);

  /** Opens the sources behind a citation link. The last tap wins. */
  const openCitation = useCallback((key: string) => {
    lastTap.current += 1;
    const tap = lastTap.current;
    replyCitePages(current.current, key).then(
      (found) => {
        if (found && tap === lastTap.current) setPages(found);
      },
      () => {},
    );
  }, []);
  const close = useCallback(() => setPages(null), []);

  return { pages, openCitation, openPages: setPages, close };
}
