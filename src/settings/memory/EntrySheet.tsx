import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { keepText, keptText } from '@/composer/drafts/useKeptText';
import { useTranslation } from '@/i18n/translation';
import { parseJson } from '@/lib/parseJson';
import { record, text } from '@/lib/readers';
import { useBackCloses } from '@/platform/screen/layers';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { KeyboardModal } from '@/ui/sheets/KeyboardModal';
import { SheetHeader, useSheetTop } from '@/ui/sheets/SheetHeader';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type EntryDraft, EntryEditor } from './EntryEditor';
import { EntryReader } from './EntryReader';
import {
  aboutYou,
  entryName,
  isAboutYou,
  type MemoryEntry,
  type MemoryState,
  memoryLines,
  topicsOf,
} from './memoryRecords';
import type { OpenMemory } from './useMemory';

/** What is being written about an entry: a new version of it, or words for the assistant that is to revise it. */
type Writing = { draft: EntryDraft | null; words: string };

const readWriting = record({ words: text }, { draft: record({ title: text, text }) });

const NOTHING: Writing = { draft: null, words: '' };

const sameDraft = (one: EntryDraft | null, other: EntryDraft | null) =>
  one?.title === other?.title && one?.text === other?.text;

/** What was changed outlives the app: it exists nowhere else. */
function useWriting(name: string) {
  useComposerDraftsReady();
  const [written, setWritten] = useState<Writing | null>(null);
  const writing = written ?? { ...NOTHING, ...readWriting(parseJson(keptText(name) ?? '')) };
  const newest = useRef(writing);
  newest.current = writing;
  /** With what the editing began. */
  const before = useRef<EntryDraft | null>(null);

  const write = (change: Partial<Writing>) => {
    const next = { ...newest.current, ...change };
    if (!newest.current.draft) before.current = next.draft;
    newest.current = next;
    setWritten(next.draft || next.words ? next : null);
    const isNew = next.words !== '' || (next.draft !== null && !sameDraft(next.draft, before.current));
    keepText(name, isNew ? JSON.stringify(next) : null);
  };
  return [writing, write] as const;
}

type EntrySheetProps = {
  memory: OpenMemory;
  /** Of the open entry; empty for none. */
  id: string;
  onClose: () => void;
};

/** One entry of the memory to read, to edit, to have revised, or to delete. */
export function EntrySheet({ memory, id, onClose }: EntrySheetProps) {
  const [writing, write] = useWriting(`memory:${memory.scope ?? ''}:${id}`);
  const entry = useOpenEntry(memory.query.data, id, Boolean(writing.draft || writing.words));
  const { running } = memory;
  const close = () => {
    write({ draft: null, words: '' });
    onClose();
  };
  const isGone = id !== '' && !entry;
  const newestClose = useRef(close);
  newestClose.current = close;
  useEffect(() => {
    if (isGone) newestClose.current();
  }, [isGone]);

  const leave = () => {
    if (running !== 'save' && running !== 'revise') close();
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

/** Deleted on another device, an entry stays as long as somebody writes here. */
function useOpenEntry(memory: MemoryState | undefined, id: string, isWriting: boolean) {
  const last = useRef<MemoryEntry>(undefined);
  const found = memory && [...aboutYou(memory), ...topicsOf(memory)].find((one) => one.id === id);
  if (found || !isWriting || last.current?.id !== id) last.current = found;
  return last.current;
}

type OpenEntryProps = {
  memory: OpenMemory;
  entry: MemoryEntry;
  writing: Writing;
  onWrite: (change: Partial<Writing>) => void;
  onLeave: () => void;
  onGone: () => void;
};

function OpenEntry({ memory, entry, writing, onWrite, onLeave, onGone }: OpenEntryProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const top = useSheetTop();
  const [asking, setAsking] = useState<'delete' | 'discard' | 'leave' | null>(null);
  const closeQuestion = () => setAsking(null);
  const { running } = memory;
  const busy = running !== null;
  const name = entryName(entry, t);

  const { draft, words } = writing;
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

  const hasWish = words.trim() !== '';
  const leave = () => {
    if (hasWish && running !== 'revise') setAsking('leave');
    else onLeave();
  };
  useBackCloses(draft === null && hasWish, leave);

  const save = async () => {
    if (!draft?.text.trim() || busy) return;
    const isDone = await memory.saveEntry(entry.id, draft.title, draft.text);
    // Editing may have been left meanwhile: what could not be saved comes back.
    onWrite({ draft: isDone ? null : draft });
  };
  const revise = async () => {
    if (!words.trim() || busy) return;
    if (await memory.reviseEntry(entry.id, words.trim(), onGone)) onWrite({ words: '' });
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
            onPress: () => void save(),
          }}
        />
      ) : (
        <SheetHeader
          title={name}
          left={{ label: t('common.close'), icon: 'close', onPress: leave }}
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
          words={words}
          onWrite={(typed) => onWrite({ words: typed })}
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
      <ConfirmSheet
        visible={asking === 'discard' || asking === 'leave'}
        title={t('profile.discardTitle')}
        confirmLabel={t('profile.discard')}
        onConfirm={asking === 'leave' ? onGone : () => onWrite({ draft: null })}
        onClose={closeQuestion}
      />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
