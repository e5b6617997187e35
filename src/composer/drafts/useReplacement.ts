import { useRef, useState } from 'react';
import { session } from '@/api/session/session';
import { stableFileName } from '@/lib/stableFileName';
import { draftedConversations } from './composerDrafts';
import { keepText, useKeptText } from './useKeptText';

type Saved = {
  place: string;
  saved: string;
  longest: number;
};

/**
 * A draft that replaces a saved text. The draft's name contains a hash of the saved text, which shows whether
 * another device has changed that text meanwhile.
 */
export function useReplacement({ place, saved, longest }: Saved) {
  const nameFor = (text: string) => `${place}:${stableFileName(text)}`;
  const [begun, setBegun] = useState<string | null>(null);
  const drafted = draftedConversations(session.getUserId() ?? '');
  const name = begun ?? drafted.find((one) => one.startsWith(`${place}:`)) ?? nameFor(saved);
  const [draft, keep] = useKeptText(name);
  /** The server may have saved this text although its answer was lost. */
  const sent = useRef<string>(undefined);
  const both = [saved, draft].filter(Boolean).join('\n\n');

  return {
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
    noteSent() {
      sent.current = draft?.trim();
    },
    hasConflict: (now = saved) =>
      draft !== null && ![draft.trim(), sent.current].includes(now.trim()) && name !== nameFor(now),
    /** Puts both texts into the draft, so that the user can combine them. Null if they are too long together. */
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
