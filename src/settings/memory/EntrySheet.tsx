/*
 * Shows one memory entry in a modal and looks after the unsaved text that belongs to it. The modal
 * is visible as long as `useOpenEntry` returns an entry; once it returns none, an effect closes
 * the sheet. `leave` is the way out that can be held up by a running action, while `close` drops
 * the unsaved text and goes at once.
 */
import { useEffect, useRef } from 'react';
import { KeyboardModal } from '@/ui/sheets/KeyboardModal';
import { entryOf, type MemoryEntry, type MemoryState } from './memoryRecords';
import { mustStayOpen, OpenEntry } from './OpenEntry';
import type { OpenMemory } from './useMemory';
import { useUnsavedText } from './useUnsavedText';

type EntrySheetProps = {
  memory: OpenMemory;
  id: string;
  onClose: () => void;
};

export function EntrySheet({ memory, id, onClose }: EntrySheetProps) {
  const [unsaved, changeUnsaved] = useUnsavedText(`memory:${memory.scopeProjectId ?? ''}:${id}`);
  const entry = useOpenEntry(memory.query.data, id, Boolean(unsaved.draft || unsaved.request));
  const close = () => {
    changeUnsaved({ draft: null, request: '' });
    onClose();
  };
  const isGone = id !== '' && !entry;
  // The effect runs only when `isGone` changes. Through the ref it calls the `close` of the latest
  // render, with the current id and callbacks.
  const latestClose = useRef(close);
  latestClose.current = close;
  useEffect(() => {
    if (isGone) latestClose.current();
  }, [isGone]);

  const leave = () => {
    if (!mustStayOpen(memory.running)) close();
  };
  return (
    <KeyboardModal visible={entry !== undefined} animationType="slide" onRequestClose={leave}>
      {entry && (
        <OpenEntry
          key={entry.id}
          memory={memory}
          entry={entry}
          unsaved={unsaved}
          onChangeUnsaved={changeUnsaved}
          onLeave={leave}
          onClose={close}
        />
      )}
    </KeyboardModal>
  );
}

/** An entry that another device deletes stays open while the user is writing. */
function useOpenEntry(memory: MemoryState | undefined, id: string, isWriting: boolean) {
  const last = useRef<MemoryEntry>(undefined);
  const found = memory && entryOf(memory, id);
  // The old entry is kept only if it has the same id and there is unsaved text. Once that text is
  // cleared, `last` becomes undefined and the sheet closes.
  if (found || !isWriting || last.current?.id !== id) last.current = found;
  return last.current;
}
