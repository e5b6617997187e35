import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query';
import { useCallback, useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import { clientTimezone } from '@/api/request/requestHeaders';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { useTranslation } from '@/i18n/translation';
import { createQueue } from '@/lib/queue';
import { keyboard } from '@/platform/screen/keyboard';
import { useAttempt } from '@/ui/controls/useAttempt';
import { useToast } from '@/ui/toast/useToast';
import { refreshRoutines } from '../routineQueries';
import type { Routine } from '../routineRecords';
import { routineLimitText } from '../texts/routinePhrases';
import { unsentEdits, useUnsentEdits } from '../unsentEdits';
import { createRoutine, forgetSent } from './createRoutine';
import { keepEdits, restoreEdits } from './keptEdits';
import {
  createBody,
  type FormPart,
  formOf,
  partsOf,
  patchOf,
  type RoutineForm,
  type RoutineTask,
  savedWith,
} from './routineForm';
import { tidied } from './scheduleForm';

const scheduleOptionsQuery = queryOptions({
  queryKey: ['schedule-options'],
  queryFn: () => api.scheduleOptions(),
});

const savedTask = (task: RoutineTask): Routine | null =>
  task !== 'new' && task.id !== undefined ? task : null;

const keyOf = (task: RoutineTask) =>
  task === 'new' ? 'new' : (task.id ?? `suggested ${task.suggestion_key}`);

/** The newest copy of the routine: from whoever opened the sheet, or from the last answer. */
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
 * The form shows the newest copy of the routine, and over it what was changed here. A change goes when the server has
 * accepted it, so that nothing else is ever sent.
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
  const [inTurn] = useState(createQueue);
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const chats = (threads?.threads ?? []).filter(({ kind }) => kind === 'chat' || kind === 'ai');
  const around = {
    assistantChatId: String(chats.find(({ kind }) => kind === 'ai')?.id ?? ''),
    hasDevices: Boolean(options?.devices?.length),
  };
  const shown = formOf(saved ?? task, options?.timezone || clientTimezone());
  const form: RoutineForm = { ...shown, ...useUnsentEdits(key) };
  const newest = useRef({ saved, shown });
  newest.current = { saved, shown };

  const edit = useCallback(
    (edits: Partial<RoutineForm>) => keepEdits(key, { ...unsentEdits(key), ...edits }),
    [key],
  );

  /** The server has it, or it is not to be sent; what was changed since then stays. */
  const settle = useCallback(
    (parts: readonly FormPart[], sent: Partial<RoutineForm>) => {
      const edits = { ...unsentEdits(key) };
      for (const part of parts) if (edits[part] === sent[part]) delete edits[part];
      keepEdits(key, edits);
    },
    [key],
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
        const answer = await api.patchSchedule(before.id, patch, language);
        newest.current = { saved: answer, shown: formOf(answer, base.timezone) };
        setSaved(answer);
        settle(parts, edits);
        // What was refused before may have gone through now.
        if (!partsOf(unsentEdits(key)).length) setError(null);
        await refreshRoutines(client);
      } catch (failure) {
        const text = routineLimitText(failure, language) || t('routines.saveFailed');
        if (isOpen.current) setError(text);
        else toast.show(text, 'error');
      }
    },
    [key, language, client, toast, t, settle, setSaved, setError],
  );

  const save = useCallback(
    (part: FormPart) => {
      if (!newest.current.saved) return;
      setError(null);
      void inTurn(() => send(part));
    },
    [inTurn, send, setError],
  );

  const saveAll = useCallback(() => {
    for (const part of partsOf(unsentEdits(key))) save(part);
  }, [key, save]);

  const isRestored = useComposerDraftsReady();
  // What could not be saved the last time.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only when the sheet opens.
  useEffect(() => {
    if (!isRestored) return;
    restoreEdits(key);
    saveAll();
  }, [isRestored]);

  /** What is typed counts once its field is left. */
  const tidy = () => {
    const { schedule } = unsentEdits(key);
    if (schedule) edit({ schedule: tidied(schedule) });
  };

  /** Ends the editing; `false` when Done has to wait for a schedule that can be meant. */
  const finish = (withoutInvalid: boolean): boolean => {
    keyboard.dismiss();
    tidy();
    const edits = unsentEdits(key);
    const whole = { ...newest.current.shown, ...edits };
    const unfit = partsOf(edits).filter((part) => !patchOf(whole, part));
    if (!withoutInvalid && unfit.some((part) => part === 'schedule' || part === 'timezone')) {
      setError(t('routines.saveFailed'));
      return false;
    }
    setError(null);
    settle(unfit, edits);
    saveAll();
    return true;
  };

  // The last field may not have been left.
  const body = createBody({ ...form, schedule: tidied(form.schedule) }, task, around);
  const create = () =>
    attempt(
      async () => {
        if (!body) return;
        await createRoutine(client, key, body, language);
        keepEdits(key, {});
        await refreshRoutines(client);
        onClose();
      },
      (failure) => routineLimitText(failure, language) || t('common.saveFailed'),
    );

  return {
    form,
    saved,
    setSaved,
    chats,
    options,
    around,
    /** While somebody types. */
    edit,
    leave(part: FormPart) {
      tidy();
      save(part);
    },
    /** A choice is saved at once. */
    choose(edits: Partial<RoutineForm>) {
      edit(edits);
      for (const part of partsOf(edits)) save(part);
    },
    finish,
    canCreate: body !== null,
    create,
    /** Forgets what was written for a routine that nobody wants any more. */
    discard() {
      keepEdits(key, {});
      forgetSent(key);
    },
    busy,
    error,
    attempt,
  };
}

export type RoutineEditing = ReturnType<typeof useRoutineForm>;
