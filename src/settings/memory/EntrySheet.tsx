import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { EditConflictSheet } from '@/composer/drafts/EditConflict';
import { useEditConflictCopy } from '@/composer/drafts/editConflictCopy';
import { useTranslation } from '@/i18n/translation';
import { useBackCloses } from '@/platform/screen/layers';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { DiscardSheet } from '@/ui/sheets/DiscardSheet';
import { KeyboardModal } from '@/ui/sheets/KeyboardModal';
import { SheetHeader, useSheetTop } from '@/ui/sheets/SheetHeader';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type EntryDraft, EntryEditor } from './EntryEditor';
import { EntryReader } from './EntryReader';
import {
  entryName,
  entryOf,
  isAboutYou,
  type MemoryEntry,
  type MemoryState,
  memoryLines,
} from './memoryRecords';
import type { OpenMemory } from './useMemory';
import { type UnsavedText, useUnsavedText } from './useUnsavedText';

type EntrySheetProps = {
  memory: OpenMemory;
  id: string;
  onClose: () => void;
};

const isHeldOpen = (running: OpenMemory['running']) => running === 'save' || running === 'revise';

export function EntrySheet({ memory, id, onClose }: EntrySheetProps) {
  const [writing, write] = useUnsavedText(`memory:${memory.scope ?? ''}:${id}`);
  const entry = useOpenEntry(memory.query.data, id, Boolean(writing.draft || writing.request));
  const { running } = memory;
  const close = () => {
    write({ draft: null, request: '' });
    onClose();
  };
  const isGone = id !== '' && !entry;
  const newestClose = useRef(close);
  newestClose.current = close;
  useEffect(() => {
    if (isGone) newestClose.current();
  }, [isGone]);

  const leave = () => {
    if (!isHeldOpen(running)) close();
  };
  return (
    <KeyboardModal visible={entry !== undefined} animationType="slide" onRequestClose={leave}>
      {entry && (
        <OpenEntry
          key={entry.id}
          memory={memory}
          entry={entry}
          writing={writing}
          onWrite={write}
          onLeave={leave}
          onGone={close}
        />
      )}
    </KeyboardModal>
  );
}

/** An entry that another device deletes stays open while the user is writing. */
function useOpenEntry(memory: MemoryState | undefined, id: string, isWriting: boolean) {
  const last = useRef<MemoryEntry>(undefined);
  const found = memory && entryOf(memory, id);
  if (found || !isWriting || last.current?.id !== id) last.current = found;
  return last.current;
}

type OpenEntryProps = {
  memory: OpenMemory;
  entry: MemoryEntry;
  writing: UnsavedText;
  onWrite: (change: Partial<UnsavedText>) => void;
  onLeave: () => void;
  onGone: () => void;
};

function OpenEntry({ memory, entry, writing, onWrite, onLeave, onGone }: OpenEntryProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { changedEntry } = useEditConflictCopy();
  const top = useSheetTop();
  const [asking, setAsking] = useState<'delete' | 'discard' | 'leave' | 'overtaken' | null>(null);
  const closeQuestion = () => setAsking(null);
  const { running } = memory;
  const busy = running !== null;
  const name = entryName(entry, t);

  const { draft, original, request } = writing;
  const saved: EntryDraft = {
    title: isAboutYou(entry.id) ? '' : (entry.title ?? ''),
    text: memoryLines(entry).join('\n'),
  };
  const isChanged = draft !== null && (draft.title !== saved.title || draft.text !== saved.text);

  const stopEditing = () => {
    if (isChanged && running !== 'save') setAsking('discard');
    else onWrite({ draft: null });
  };
  useBackCloses(draft !== null, stopEditing);

  const hasWish = request.trim() !== '';
  const leave = () => {
    if (hasWish && running !== 'revise') setAsking('leave');
    else onLeave();
  };
  useBackCloses(draft === null && hasWish, leave);

  const save = async (mayLeaveOut: () => boolean) => {
    if (!draft?.text.trim() || busy) return;
    const isDone = await memory.saveEntry(entry.id, draft, original, mayLeaveOut);
    if (isDone) return onWrite({ draft: null });
    // The server may have saved the draft although no answer came. Its lines mustn't count as those of another
    // device.
    const known = original && { ...original, text: `${original.text}\n${draft.text}` };
    // If the user has left the editor meanwhile, the draft is stored again.
    onWrite({ draft, original: known });
  };
  const askFirst = () => {
    setAsking('overtaken');
    return false;
  };
  const revise = async () => {
    if (!request.trim() || busy) return;
    if (await memory.reviseEntry(entry.id, request.trim(), onGone)) onWrite({ request: '' });
  };
  const remove = async () => {
    if (await memory.deleteEntry(entry.id)) onGone();
  };

  return (
    <View style={[styles.fill, { backgroundColor: colors.bg, paddingTop: top }]}>
      {draft ? (
        <SheetHeader
          title={t('memory.editTitle', { name })}
          left={{ label: t('common.cancel'), onPress: stopEditing }}
          right={{
            label: t(busy ? 'memory.saving' : 'common.save'),
            strong: true,
            disabled: busy || !draft.text.trim(),
            onPress: () => void save(askFirst),
          }}
        />
      ) : (
        <SheetHeader
          title={name}
          left={{ label: t('common.close'), icon: 'close', disabled: isHeldOpen(running), onPress: leave }}
          right={{
            label: t('memory.edit'),
            strong: true,
            disabled: busy,
            onPress: () => onWrite({ draft: saved }),
          }}
        />
      )}
      {draft ? (
        <EntryEditor
          draft={draft}
          hasTitle={!isAboutYou(entry.id)}
          disabled={running === 'save'}
          onChange={(change) => onWrite({ draft: { ...draft, ...change } })}
        />
      ) : (
        <EntryReader
          entry={entry}
          busy={busy}
          revising={running === 'revise'}
          request={request}
          onWrite={(typed) => onWrite({ request: typed })}
          onRevise={() => void revise()}
          onDelete={() => setAsking('delete')}
        />
      )}
      <ConfirmSheet
        visible={asking === 'delete'}
        title={t('memory.deleteTitle')}
        message={name}
        messageLines={2}
        confirmLabel={t('memory.delete')}
        onConfirm={() => void remove()}
        onClose={closeQuestion}
      />
      <DiscardSheet
        visible={asking === 'discard' || asking === 'leave'}
        onDiscard={asking === 'leave' ? onGone : () => onWrite({ draft: null })}
        onClose={closeQuestion}
      />
      <EditConflictSheet
        visible={asking === 'overtaken'}
        title={changedEntry}
        onReplace={() => void save(() => true)}
        onClose={closeQuestion}
      />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
