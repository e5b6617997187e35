import { useRef, useState } from 'react';
import { session } from '@/api/session/session';
import { stableFileName } from '@/lib/stableFileName';
import { draftNamesOf } from './composerDrafts';
import { keepText, useKeptText } from './useKeptText';

type SavedText = {
  /** The beginning of the draft's name, for instance "instructions:PROJECT". */
  draftPrefix: string;
  /** The text on the server, as far as this device knows. */
  saved: string;
  maxLength: number;
};

/**
 * A draft that replaces a saved text. The draft's name contains a hash of the saved text, which shows whether
 * another device has changed that text meanwhile.
 */
export function useTextReplacement({ draftPrefix, saved, maxLength }: SavedText) {
  const nameFor = (text: string) => `${draftPrefix}:${stableFileName(text)}`;
  /** The name of the draft that this screen has written. It stays when another device changes the saved text. */
  const [writtenName, setWrittenName] = useState<string | null>(null);
  const draftNames = draftNamesOf(session.getUserId() ?? '');
  const storedName = draftNames.find((draftName) => draftName.startsWith(`${draftPrefix}:`));
  const name = writtenName ?? storedName ?? nameFor(saved);
  const [draft, setDraft] = useKeptText(name);
  /** The text that was sent last. The server may have saved it although its answer was lost. */
  const sentText = useRef<string>(undefined);
  const savedAndDraft = [saved, draft].filter(Boolean).join('\n\n');

  return {
    draft,
    text: draft ?? saved,
    write(text: string) {
      setWrittenName(name);
      setDraft(text);
    },
    forget() {
      sentText.current = undefined;
      setWrittenName(null);
      setDraft(null);
    },
    noteSent() {
      sentText.current = draft?.trim();
    },
    /** Whether the text on the server is neither the one that this draft replaces nor one that this screen sent. */
    hasConflict: (serverText = saved) =>
      draft !== null &&
      ![draft.trim(), sentText.current].includes(serverText.trim()) &&
      name !== nameFor(serverText),
    /** Puts both texts into the draft, so that the user can combine them. Null if they are too long together. */
    join:
      savedAndDraft.length > maxLength
        ? null
        : () => {
            setDraft(null);
            keepText(nameFor(saved), savedAndDraft);
            setWrittenName(nameFor(saved));
          },
  };
}

export type TextReplacement = ReturnType<typeof useTextReplacement>;
