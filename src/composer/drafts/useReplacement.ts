import { useRef, useState } from 'react';
import { session } from '@/api/session/session';
import { stableFileName } from '@/lib/stableFileName';
import { draftedConversations } from './composerDrafts';
import { keepText, useKeptText } from './useKeptText';

type Saved = {
  /** Names the text among the drafts. */
  place: string;
  saved: string;
  /** Letters that the text may have. */
  longest: number;
};

/**
 * What the user writes in place of a saved text. It is kept with what it is to replace, so that it shows when another
 * device has changed that meanwhile.
 */
export function useReplacement({ place, saved, longest }: Saved) {
  const nameFor = (text: string) => `${place}:${stableFileName(text)}`;
  const [begun, setBegun] = useState<string | null>(null);
  const drafted = draftedConversations(session.getUserId() ?? '');
  const name = begun ?? drafted.find((one) => one.startsWith(`${place}:`)) ?? nameFor(saved);
  const [draft, keep] = useKeptText(name);
  /** The server may have it although its answer was lost. */
  const sent = useRef<string>(undefined);
  const both = [saved, draft].filter(Boolean).join('\n\n');

  return {
    /** Null: nothing was written. */
    draft,
    text: draft ?? saved,
    write(text: string) {
      setBegun(name);
      keep(text);
    },
    forget() {
      sent.current = undefined;
      setBegun(null);
      keep(null);
    },
    /** Before it is saved. */
    noteSent() {
      sent.current = draft?.trim();
    },
    /** Another device has saved something else than what the user began with. */
    isOvertaken: (now = saved) =>
      draft !== null && ![draft.trim(), sent.current].includes(now.trim()) && name !== nameFor(now),
    /** Both texts, for the user to make one of them; null when they are too long together. */
    join:
      both.length > longest
        ? null
        : () => {
            keep(null);
            keepText(nameFor(saved), both);
            setBegun(nameFor(saved));
          },
  };
}

export type Replacement = ReturnType<typeof useReplacement>;
