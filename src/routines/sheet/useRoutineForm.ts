import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { api } from '@/api/api';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { clientTimezone } from '@/i18n/timeZone';
import { useTranslation } from '@/i18n/translation';
import { useDebounced } from '@/lib/useDebounced';
import { keyboard } from '@/platform/screen/keyboard';
import { useAttempt } from '@/ui/controls/useAttempt';
import { refreshRoutines } from '../routineQueries';
import type { Routine } from '../routineRecords';
import { routineRefusalText } from '../texts/routinePhrases';
import { unsentEdits, useUnsentEdits } from '../unsentEdits';
import { createRoutine, forgetSentRoutine } from './createRoutine';
import {
  createBody,
  type FormPart,
  formOf,
  partsOf,
  patchOf,
  type RoutineForm,
  type RoutineTask,
} from './routineForm';
import { scheduleFaultText } from './scheduleFaultText';
import { cleanedForm, scheduleFault } from './scheduleForm';
import { restoreEdits, storeEdits } from './storedEdits';
import { useEditSaving } from './useEditSaving';

/** Errors are shown after this pause, because a half-typed date isn't a mistake. */
const ERROR_DELAY_MS = 800;

const scheduleOptionsQuery = queryOptions({
  queryKey: ['schedule-options'],
  queryFn: () => api.scheduleOptions(),
});

const savedTask = (task: RoutineTask): Routine | null =>
  task !== 'new' && task.id !== undefined ? task : null;

const keyOf = (task: RoutineTask) =>
  task === 'new' ? 'new' : (task.id ?? `suggested ${task.suggestion_key}`);

/** The newest of two copies: the one from the list, and the one that the server returned after a change. */
function useLatestCopy(task: RoutineTask) {
  const [lastTask, setLastTask] = useState(task);
  const [saved, setSaved] = useState(() => savedTask(task));
  if (lastTask !== task) {
    setLastTask(task);
    setSaved(savedTask(task) ?? saved);
  }
  return [saved, setSaved] as const;
}

/** The form shows the newest copy of the routine, with the user's unsaved edits on top. */
export function useRoutineForm(task: RoutineTask, onClose: () => void) {
  const client = useQueryClient();
  const { t, i18n } = useTranslation();
  const { language } = i18n;
  const key = keyOf(task);
  const [saved, setSaved] = useLatestCopy(task);
  const { data: options } = useQuery(scheduleOptionsQuery);
  const { data: threads } = useQuery(threadsQuery);
  const { busy, error, setError, attempt } = useAttempt();

  const chats = (threads?.threads ?? []).filter(({ kind }) => kind === 'chat' || kind === 'ai');
  const account = {
    assistantChatId: String(chats.find(({ kind }) => kind === 'ai')?.id ?? ''),
    hasDevices: Boolean(options?.devices?.length),
  };
  const savedForm = formOf(saved ?? task, options?.timezone || clientTimezone());
  const edits = useUnsentEdits(key);
  const form: RoutineForm = { ...savedForm, ...edits };
  const { edit, removeEdits, save, saveAll, ...conflict } = useEditSaving(key, {
    saved,
    savedForm,
    setSaved,
    setError,
  });

  const isRestored = useComposerDraftsReady();
  // Saves edits that the last session could not.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only when the sheet opens.
  useEffect(() => {
    if (!isRestored) return;
    restoreEdits(key);
    saveAll();
  }, [isRestored]);

  const cleanSchedule = () => {
    const { schedule } = unsentEdits(key);
    if (schedule) edit({ schedule: cleanedForm(schedule) });
  };

  // A finished routine may keep its past date until the user changes the schedule.
  const mustBeValid = !saved || edits.schedule !== undefined || edits.timezone !== undefined;
  const fault = mustBeValid ? scheduleFault(cleanedForm(form.schedule), form.timezone) : null;
  const faultText = fault && scheduleFaultText(fault);
  // An empty field may still be filled in, so its error is shown only when the user finishes.
  const fieldError = fault?.isEmpty ? null : faultText;
  const isTyping = useDebounced(fieldError, ERROR_DELAY_MS) !== fieldError;

  /** Returns false if the schedule is invalid. With `discardInvalid`, invalid edits are discarded instead. */
  const finish = ({ discardInvalid = false } = {}): boolean => {
    keyboard.dismiss();
    cleanSchedule();
    const cleanedEdits = unsentEdits(key);
    const editedForm = { ...savedForm, ...cleanedEdits };
    const invalidParts = partsOf(cleanedEdits).filter((part) => !patchOf(editedForm, part));
    if (!discardInvalid && invalidParts.some((part) => part === 'schedule' || part === 'timezone')) {
      // `fieldError` is already shown at its field.
      setError(fieldError ? null : (faultText ?? t('routines.saveFailed')));
      return false;
    }
    setError(null);
    removeEdits(invalidParts, cleanedEdits);
    saveAll();
    return true;
  };

  const newRoutineBody = () => createBody({ ...form, schedule: cleanedForm(form.schedule) }, task, account);
  const create = async () => {
    const body = newRoutineBody();
    if (!body) {
      // The scheduled time has passed while the sheet was open. This edit renders the form again, which then
      // shows the error.
      edit({ schedule: cleanedForm(form.schedule) });
      return false;
    }
    return attempt(
      async () => {
        await createRoutine(client, key, body, language);
        storeEdits(key, {});
        void refreshRoutines(client);
        onClose();
      },
      (failure) => routineRefusalText(failure, language) || t('common.saveFailed'),
    );
  };

  return {
    form,
    saved,
    setSaved,
    chats,
    options,
    account,
    /** For typing: changes the form without saving. */
    edit,
    saveOnBlur(part: FormPart) {
      cleanSchedule();
      save(part);
    },
    /** For choices: changes the form and saves at once. */
    choose(edits: Partial<RoutineForm>) {
      edit(edits);
      for (const part of partsOf(edits)) save(part);
    },
    finish,
    ...conflict,
    canCreate: newRoutineBody() !== null,
    create,
    discard() {
      storeEdits(key, {});
      forgetSentRoutine(key);
    },
    busy,
    error,
    scheduleError: fault && fieldError && !isTyping ? { field: fault.field, text: fieldError } : null,
    attempt,
  };
}

export type RoutineEditing = ReturnType<typeof useRoutineForm>;
