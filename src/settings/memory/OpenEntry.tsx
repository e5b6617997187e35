/*
 * Shows one entry in a reader or, as soon as `unsaved` has a draft, in an editor. Draft, original
 * and request belong to the parent and change through `onChangeUnsaved`, so they can outlast this
 * component. Saving sends the draft together with the original it started from, which lets lines
 * from other devices be told from the user's own; revising sends the request instead. Both clear
 * their text only after success. Leaving either view with unsaved text asks first.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { EditConflictSheet } from '@/composer/drafts/EditConflict';
import { useEditConflictCopy } from '@/composer/drafts/editConflictCopy';
import { useTranslation } from '@/i18n/translation';
import { useBackCloses } from '@/platform/screen/layers';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { DiscardSheet } from '@/ui/sheets/DiscardSheet';
import { SheetHeader, useSheetPadding } from '@/ui/sheets/SheetHeader';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type EntryDraft, EntryEditor } from './EntryEditor';
import { EntryReader } from './EntryReader';
import { entryName, isAboutYou, type MemoryEntry, memoryLines } from './memoryRecords';
import type { OpenMemory } from './useMemory';
import type { UnsavedText } from './useUnsavedText';

/** Closing the sheet would hide whether the change was saved. */
export const mustStayOpen = (running: OpenMemory['running']) => running === 'save' || running === 'revise';

type OpenEntryProps = {
  memory: OpenMemory;
  entry: MemoryEntry;
  unsaved: UnsavedText;
  onChangeUnsaved: (change: Partial<UnsavedText>) => void;
  /** Closes the sheet, unless a change is being saved. */
  onLeave: () => void;
  /**
   * Used after a deletion and once the user has agreed to lose the request, so it asks nothing
   * more.
   */
  onClose: () => void;
};

/** An entry of the memory, to read or to edit. */
export function OpenEntry({ memory, entry, unsaved, onChangeUnsaved, onLeave, onClose }: OpenEntryProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { changedEntry } = useEditConflictCopy();
  const padding = useSheetPadding();
  // "discard" is about the draft and "leave" about the request. They share one sheet but differ in
  // what agreeing does: the first returns to the reader, the second closes the entry.
  const [question, setQuestion] = useState<'delete' | 'discard' | 'leave' | 'conflict' | null>(null);
  const closeQuestion = () => setQuestion(null);
  const { running } = memory;
  const busy = running !== null;
  const name = entryName(entry, t);

  const { draft, original, request } = unsaved;
  // The entry as the editor would show it, without list marks: "- Tea" becomes "Tea". Entries
  // about the user have no title to edit, so theirs is empty even if the server sends one.
  const saved: EntryDraft = {
    title: isAboutYou(entry.id) ? '' : (entry.title ?? ''),
    text: memoryLines(entry).join('\n'),
  };
  // Compares with the entry as it is now, not with `original`. If a save arrived despite an error
  // and the entry was read again, nothing counts as changed and no question is asked.
  const isChanged = draft !== null && (draft.title !== saved.title || draft.text !== saved.text);

  // During a save the editor closes without a question, because the draft is already on its way;
  // `save` puts it back if that fails.
  const stopEditing = () => {
    if (isChanged && running !== 'save') setQuestion('discard');
    else onChangeUnsaved({ draft: null });
  };
  useBackCloses(draft !== null, stopEditing);

  const hasRequest = request.trim() !== '';
  const leave = () => {
    if (hasRequest && running !== 'revise') setQuestion('leave');
    else onLeave();
  };
  // The conditions of the two back handlers exclude each other, so at most one of them is active.
  // A request of blanks alone isn't worth a question.
  useBackCloses(draft === null && hasRequest, leave);

  // Does nothing for a blank draft or while another change runs. `mayDropLines` decides whether
  // lines from other devices may be lost when they don't fit. After a failure the original grows
  // by the draft: "At four" and "At five" become "At four\nAt five", and the titles "Tea" and
  // "Tee" become "Tea\nTee", so going back to "Tea" still counts as a change.
  const save = async (mayDropLines: () => boolean) => {
    if (!draft?.text.trim() || busy) return;
    const isDone = await memory.saveEntry(entry.id, draft, original, mayDropLines);
    if (isDone) return onChangeUnsaved({ draft: null });
    // The server may have saved the draft although no answer came. Its lines mustn't count as those of another
    // device, and a title that is changed back must be saved, too: titles of two lines equal none that is typed.
    const originalWithDraft = original && {
      title: draft.title === original.title ? draft.title : `${original.title}\n${draft.title}`,
      text: `${original.text}\n${draft.text}`,
    };
    // If the user has left the editor meanwhile, the draft is stored again.
    onChangeUnsaved({ draft, original: originalWithDraft });
  };
  // Refuses at once instead of waiting for the user. Agreeing starts a second save, whose
  // `mayDropLines` returns true.
  const askAboutConflict = () => {
    setQuestion('conflict');
    return false;
  };
  // After a failure the request stays in its field, ready to be sent again.
  const revise = async () => {
    if (!request.trim() || busy) return;
    if (await memory.reviseEntry(entry.id, request.trim(), onClose)) onChangeUnsaved({ request: '' });
  };
  // A failed deletion leaves the entry open.
  const remove = async () => {
    if (await memory.deleteEntry(entry.id)) onClose();
  };

  // Header and body both depend on `draft`, so they switch together. The editor's fields are
  // locked only by its own save, but its save button by any running change.
  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }, padding]}>
      {draft ? (
        <SheetHeader
          title={t('memory.editTitle', { name })}
          left={{ label: t('common.cancel'), onPress: stopEditing }}
          right={{
            label: t(busy ? 'memory.saving' : 'common.save'),
            strong: true,
            disabled: busy || !draft.text.trim(),
            onPress: () => void save(askAboutConflict),
          }}
        />
      ) : (
        <SheetHeader
          title={name}
          left={{ label: t('common.close'), icon: 'close', disabled: mustStayOpen(running), onPress: leave }}
          right={{
            label: t('memory.edit'),
            strong: true,
            disabled: busy,
            onPress: () => onChangeUnsaved({ draft: saved }),
          }}
        />
      )}
      {draft ? (
        <EntryEditor
          draft={draft}
          hasTitle={!isAboutYou(entry.id)}
          disabled={running === 'save'}
          onChange={(change) => onChangeUnsaved({ draft: { ...draft, ...change } })}
        />
      ) : (
        <EntryReader
          entry={entry}
          busy={busy}
          revising={running === 'revise'}
          request={request}
          onChangeRequest={(typed) => onChangeUnsaved({ request: typed })}
          onRevise={() => void revise()}
          onDelete={() => setQuestion('delete')}
        />
      )}
      <ConfirmSheet
        visible={question === 'delete'}
        title={t('memory.deleteTitle')}
        message={name}
        messageLines={2}
        confirmLabel={t('memory.delete')}
        onConfirm={() => void remove()}
        onClose={closeQuestion}
      />
      <DiscardSheet
        visible={question === 'discard' || question === 'leave'}
        onDiscard={question === 'leave' ? onClose : () => onChangeUnsaved({ draft: null })}
        onClose={closeQuestion}
      />
      <EditConflictSheet
        visible={question === 'conflict'}
        title={changedEntry}
        onReplace={() => void save(() => true)}
        onClose={closeQuestion}
      />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
