import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query';
import { useCallback, useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import { isNotFound } from '@/api/request/apiError';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { useEditConflictCopy } from '@/composer/drafts/editConflictCopy';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { clientTimezone } from '@/i18n/timeZone';
import { useTranslation } from '@/i18n/translation';
import { createQueue } from '@/lib/queue';
import { useDebounced } from '@/lib/useDebounced';
import { useIsMounted } from '@/lib/useIsMounted';
import { keyboard } from '@/platform/screen/keyboard';
import { useAttempt } from '@/ui/controls/useAttempt';
import { useToast } from '@/ui/notices/useToast';
import { refreshRoutines } from '../routineQueries';
import type { Routine } from '../routineRecords';
import { goneWhileWriting, routineRefusalText } from '../texts/routinePhrases';
import { unsentEdits, useUnsentEdits } from '../unsentEdits';
import { createRoutine, forgetSent } from './createRoutine';
import { keepEdits, replaceInstructions, restoreEdits, withLinesFromOthers } from './keptEdits';
import {
  createBody,
  type FormPart,
  formOf,
  LONGEST_INSTRUCTIONS,
  partsOf,
  patchOf,
  type RoutineForm,
  type RoutineTask,
  savedWith,
} from './routineForm';
import { scheduleFaultText } from './scheduleFaultText';
import { cleanedForm, scheduleFault } from './scheduleForm';

/** Shared by all sheets, because one may be opened again while its last change is being saved. */
const inTurn = createQueue();

/** Errors are shown after this pause, because a half-typed date isn't a mistake. */
const TYPING_MS = 800;

const scheduleOptionsQuery = queryOptions({
  queryKey: ['schedule-options'],
  queryFn: () => api.scheduleOptions(),
});

const savedTask = (task: RoutineTask): Routine | null =>
  task !== 'new' && task.id !== undefined ? task : null;

const keyOf = (task: RoutineTask) =>
  task === 'new' ? 'new' : (task.id ?? `suggested ${task.suggestion_key}`);

function useNewestCopy(task: RoutineTask) {
  const [given, setGiven] = useState(task);
  const [saved, setSaved] = useState(() => savedTask(task));
  if (given !== task) {
    setGiven(task);
    setSaved(savedTask(task) ?? saved);
  }
  return [saved, setSaved] as const;
}

/**
 * The form shows the newest copy of the routine, with the user's unsaved edits on top. An edit is removed
 * once the server has accepted it, so only changed parts are ever sent.
 */
export function useRoutineForm(task: RoutineTask, onClose: () => void) {
  const client = useQueryClient();
  const toast = useToast();
  const { t, i18n } = useTranslation();
  const { language } = i18n;
  const key = keyOf(task);
  const [saved, setSaved] = useNewestCopy(task);
  const { data: options } = useQuery(scheduleOptionsQuery);
  const { data: threads } = useQuery(threadsQuery);
  const { busy, error, setError, attempt } = useAttempt();
  const isOpen = useIsMounted();

  const chats = (threads?.threads ?? []).filter(({ kind }) => kind === 'chat' || kind === 'ai');
  const account = {
    assistantChatId: String(chats.find(({ kind }) => kind === 'ai')?.id ?? ''),
    hasDevices: Boolean(options?.devices?.length),
  };
  const shown = formOf(saved ?? task, options?.timezone || clientTimezone());
  const unsent = useUnsentEdits(key);
  const form: RoutineForm = { ...shown, ...unsent };
  const newest = useRef({ saved, shown });
  newest.current = { saved, shown };

  const edit = useCallback(
    (edits: Partial<RoutineForm>) => {
      const { saved: before, shown: base } = newest.current;
      keepEdits(key, { ...unsentEdits(key), ...edits }, before ? base : undefined);
    },
    [key],
  );

  /** Removes edits that were saved or discarded, unless they have changed since. */
  const settle = useCallback(
    (parts: readonly FormPart[], sent: Partial<RoutineForm>) => {
      const edits = { ...unsentEdits(key) };
      for (const part of parts) if (edits[part] === sent[part]) delete edits[part];
      keepEdits(key, edits);
    },
    [key],
  );

  const { changed: overtaken } = useEditConflictCopy();
  /** If the response to these instructions was lost, the server may already have saved them. */
  const sentInstructions = useRef<string>(undefined);
  /**
   * Instructions from another device that are too long to merge with the user's; null once the user has
   * decided.
   */
  const [others, setOthers] = useState<string | null>(null);
  /**
   * Adds lines that another device has saved in the meantime. Resolves to whether the instructions may be
   * sent.
   */
  const addLinesFromOthers = useCallback(
    async (id: string): Promise<boolean> => {
      const found = (await api.listSchedules(language)).find((one) => one.id === id)?.prompt;
      const { instructions: written } = unsentEdits(key);
      if (!found || written === undefined || found === sentInstructions.current) return true;
      const whole = withLinesFromOthers(key, written, found);
      if (whole === written) return true;
      const hasRoom = whole.length <= LONGEST_INSTRUCTIONS;
      if (hasRoom) edit({ instructions: whole });
      if (hasRoom || !isOpen()) toast.info(overtaken);
      else setOthers(found);
      return hasRoom;
    },
    [key, language, edit, isOpen, toast, overtaken],
  );

  const send = useCallback(
    async (part: FormPart) => {
      const edits = unsentEdits(key);
      const { saved: before, shown: base } = newest.current;
      const patch = patchOf({ ...base, ...edits }, part);
      const parts = savedWith(part);
      if (!before || !patch || !parts.some((one) => edits[one] !== undefined)) return;
      const isKnown = Object.entries(patch).every(([name, value]) => Reflect.get(before, name) === value);
      if (isKnown) return settle(parts, edits);
      try {
        if (part === 'instructions' && !(await addLinesFromOthers(before.id))) return;
        const sent = unsentEdits(key);
        const whole = patchOf({ ...base, ...sent }, part) ?? patch;
        if (whole.prompt) sentInstructions.current = whole.prompt;
        const answer = await api.patchSchedule(before.id, whole, language);
        newest.current = { saved: answer, shown: formOf(answer, base.timezone) };
        setSaved(answer);
        settle(parts, sent);
        if (!partsOf(unsentEdits(key)).length) setError(null);
        void refreshRoutines(client);
      } catch (failure) {
        const isGone = isNotFound(failure);
        const refusal = isGone ? goneWhileWriting(language) : routineRefusalText(failure, language);
        const text = refusal || t('routines.saveFailed');
        if (isGone) void refreshRoutines(client);
        if (isOpen()) setError(text);
        else toast.show(text, 'error');
      }
    },
    [key, language, client, isOpen, toast, t, settle, setSaved, setError, addLinesFromOthers],
  );

  const save = useCallback(
    (part: FormPart) => {
      if (!newest.current.saved) return;
      setError(null);
      void inTurn(() => send(part));
    },
    [send, setError],
  );

  const saveAll = useCallback(() => {
    for (const part of partsOf(unsentEdits(key))) save(part);
  }, [key, save]);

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
  const isPlanned = !saved || unsent.schedule !== undefined || unsent.timezone !== undefined;
  const fault = isPlanned ? scheduleFault(cleanedForm(form.schedule), form.timezone) : null;
  const faultText = fault && scheduleFaultText(fault);
  // An empty field may still be filled in, so its error is shown only when the user finishes.
  const fieldError = fault?.isEmpty ? null : faultText;
  const isTyping = useDebounced(fieldError, TYPING_MS) !== fieldError;

  /** Returns false if the schedule is invalid. With `discardInvalid`, invalid edits are discarded instead. */
  const finish = ({ discardInvalid = false } = {}): boolean => {
    keyboard.dismiss();
    cleanSchedule();
    const edits = unsentEdits(key);
    const whole = { ...newest.current.shown, ...edits };
    const unfit = partsOf(edits).filter((part) => !patchOf(whole, part));
    if (!discardInvalid && unfit.some((part) => part === 'schedule' || part === 'timezone')) {
      setError(fieldError ? null : (faultText ?? t('routines.saveFailed')));
      return false;
    }
    setError(null);
    settle(unfit, edits);
    saveAll();
    return true;
  };

  const bodyNow = () => createBody({ ...form, schedule: cleanedForm(form.schedule) }, task, account);
  const create = async () => {
    const body = bodyNow();
    if (!body) {
      // The scheduled time has passed while the sheet was open. This edit renders the form again, which then
      // shows the error.
      edit({ schedule: cleanedForm(form.schedule) });
      return false;
    }
    return attempt(
      async () => {
        await createRoutine(client, key, body, language);
        keepEdits(key, {});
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
    leave(part: FormPart) {
      cleanSchedule();
      save(part);
    },
    /** For choices: changes the form and saves at once. */
    choose(edits: Partial<RoutineForm>) {
      edit(edits);
      for (const part of partsOf(edits)) save(part);
    },
    finish,
    isOvertaken: others !== null,
    stayOvertaken: () => setOthers(null),
    replaceOthers() {
      if (others === null) return;
      replaceInstructions(key, others);
      save('instructions');
    },
    canCreate: bodyNow() !== null,
    create,
    discard() {
      keepEdits(key, {});
      forgetSent(key);
    },
    busy,
    error,
    scheduleError: fault && fieldError && !isTyping ? { field: fault.field, text: fieldError } : null,
    attempt,
  };
}

export type RoutineEditing = ReturnType<typeof useRoutineForm>;
