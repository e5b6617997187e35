import { useQueryClient } from '@tanstack/react-query';
import { useCallback, useRef, useState } from 'react';
import { api } from '@/api/api';
import { whenReconnected } from '@/api/connection/whenReconnected';
import { isNotFound, isTemporaryFailure } from '@/api/request/apiError';
import { useEditConflictCopy } from '@/composer/drafts/editConflictCopy';
import { useTranslation } from '@/i18n/translation';
import { createQueue } from '@/lib/queue';
import { useIsMounted } from '@/lib/useIsMounted';
import { useToast } from '@/ui/notices/useToast';
import { refreshRoutines } from '../routineQueries';
import type { Routine } from '../routineRecords';
import { goneWhileWriting, routineRefusalText } from '../texts/routinePhrases';
import { unsentEdits } from '../unsentEdits';
import {
  type FormPart,
  formOf,
  MAX_INSTRUCTIONS_LENGTH,
  partsOf,
  partsSavedWith,
  patchOf,
  type RoutineForm,
} from './routineForm';
import { ignoreLinesFromOthers, mergeLinesFromOthers, storeEdits } from './storedEdits';

/** Shared by all sheets, because one may be opened again while its last change is being saved. */
const saveQueue = createQueue();

type EditedRoutine = {
  /** Null while the routine is being created: its edits are only kept on the device. */
  saved: Routine | null;
  savedForm: RoutineForm;
  setSaved: (routine: Routine) => void;
  setError: (error: string | null) => void;
};

/**
 * Saves the edits of a routine part by part. An edit is removed once the server has accepted it, so only changed
 * parts are ever sent.
 */
export function useEditSaving(key: string, { saved, savedForm, setSaved, setError }: EditedRoutine) {
  const client = useQueryClient();
  const toast = useToast();
  const { t, i18n } = useTranslation();
  const { language } = i18n;
  const { changed: mergedNotice } = useEditConflictCopy();
  const isOpen = useIsMounted();
  const latest = useRef({ saved, savedForm });
  latest.current = { saved, savedForm };

  const edit = useCallback(
    (edits: Partial<RoutineForm>) => {
      const routine = latest.current;
      storeEdits(key, { ...unsentEdits(key), ...edits }, routine.saved ? routine.savedForm : undefined);
    },
    [key],
  );

  /** Removes edits that were saved or discarded, unless they have changed since. */
  const removeEdits = useCallback(
    (parts: readonly FormPart[], sent: Partial<RoutineForm>) => {
      const edits = { ...unsentEdits(key) };
      for (const part of parts) if (edits[part] === sent[part]) delete edits[part];
      storeEdits(key, edits);
    },
    [key],
  );

  /** If the response to these instructions was lost, the server may already have saved them. */
  const sentInstructions = useRef<string>(undefined);
  /** Instructions from another device that are too long to merge. Null once the user has decided. */
  const [conflictingText, setConflictingText] = useState<string | null>(null);
  /** Adds lines that another device has saved meanwhile. Returns whether the instructions may be sent. */
  const addLinesFromOthers = useCallback(
    async (id: string): Promise<boolean> => {
      const savedText = (await api.listSchedules(language)).find((routine) => routine.id === id)?.prompt;
      const { instructions: userText } = unsentEdits(key);
      if (!savedText || userText === undefined || savedText === sentInstructions.current) return true;
      const merged = mergeLinesFromOthers(key, userText, savedText);
      if (merged === userText) return true;
      const hasRoom = merged.length <= MAX_INSTRUCTIONS_LENGTH;
      if (hasRoom) edit({ instructions: merged });
      if (hasRoom || !isOpen()) toast.info(mergedNotice);
      else setConflictingText(savedText);
      return hasRoom;
    },
    [key, language, edit, isOpen, toast, mergedNotice],
  );

  const send = useCallback(
    async (part: FormPart) => {
      const edits = unsentEdits(key);
      const routine = latest.current;
      const patch = patchOf({ ...routine.savedForm, ...edits }, part);
      const parts = partsSavedWith(part);
      if (!routine.saved || !patch || !parts.some((name) => edits[name] !== undefined)) return;
      const { id } = routine.saved;
      const savedFields = new Map<string, unknown>(Object.entries(routine.saved));
      const isUnchanged = Object.entries(patch).every(([name, value]) => savedFields.get(name) === value);
      if (isUnchanged) return removeEdits(parts, edits);
      try {
        if (part === 'instructions' && !(await addLinesFromOthers(id))) return;
        const sent = unsentEdits(key);
        const latestPatch = patchOf({ ...routine.savedForm, ...sent }, part) ?? patch;
        if (latestPatch.prompt) sentInstructions.current = latestPatch.prompt;
        const answer = await api.patchSchedule(id, latestPatch, language);
        latest.current = { saved: answer, savedForm: formOf(answer, routine.savedForm.timezone) };
        setSaved(answer);
        removeEdits(parts, sent);
        if (!partsOf(unsentEdits(key)).length) setError(null);
        void refreshRoutines(client);
      } catch (failure) {
        const isGone = isNotFound(failure);
        const refusal = isGone ? goneWhileWriting(language) : routineRefusalText(failure, language);
        const text = refusal || t('routines.saveFailed');
        if (isGone) void refreshRoutines(client);
        if (isTemporaryFailure(failure))
          whenReconnected(`routine:${key}:${part}`, () => void saveQueue(() => send(part)));
        if (isOpen()) setError(text);
        else toast.show(text, 'error');
      }
    },
    [key, language, client, isOpen, toast, t, removeEdits, setSaved, setError, addLinesFromOthers],
  );

  const save = useCallback(
    (part: FormPart) => {
      if (!latest.current.saved) return;
      setError(null);
      void saveQueue(() => send(part));
    },
    [send, setError],
  );

  const saveAll = useCallback(() => {
    for (const part of partsOf(unsentEdits(key))) save(part);
  }, [key, save]);

  return {
    edit,
    removeEdits,
    save,
    saveAll,
    hasConflict: conflictingText !== null,
    closeConflict: () => setConflictingText(null),
    replaceConflictingText() {
      if (conflictingText === null) return;
      ignoreLinesFromOthers(key, conflictingText);
      save('instructions');
    },
  };
}
