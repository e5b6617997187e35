import { useQueryClient } from '@tanstack/react-query';
import { useCallback, useRef, useState } from 'react';
import { api } from '@/api/api';
import { isNotFound } from '@/api/request/apiError';
import { optimistic } from '@/cache/optimistic';
import { useTranslation } from '@/i18n/translation';
import { withEntry } from '@/lib/changedCopies';
import { useToast } from '@/ui/notices/useToast';
import { editRoutine, ROUTINE_QUERY_KEYS } from './routineQueries';
import type { Routine } from './routineRecords';
import { routineRefusalText } from './texts/routinePhrases';

/** The status that the user has chosen, until the server's copy of the routine has it. */
type Choice = { status: string; pending: boolean };

/** Switches routines on and off. With `inline`, the caller shows `error`; otherwise a toast does. */
export function useRoutineToggle({ inline = false } = {}) {
  const client = useQueryClient();
  const toast = useToast();
  const { t, i18n } = useTranslation();
  const { language } = i18n;
  // A ref, so that a second tap in the same frame sees the first.
  const choices = useRef<ReadonlyMap<string, Choice>>(new Map());
  const [shownChoices, setShownChoices] = useState(choices.current);
  const [error, setError] = useState('');

  const choose = useCallback((id: string, choice: Choice | null) => {
    choices.current = withEntry(choices.current, id, choice);
    setShownChoices(choices.current);
  }, []);

  const toggle = useCallback(
    async (routine: Routine, isActive?: boolean): Promise<Routine | null> => {
      const { id } = routine;
      const lastChoice = choices.current.get(id);
      if (routine.status === 'done' || lastChoice?.pending) return null;
      const current = lastChoice?.status ?? routine.status;
      const status = (isActive ?? current !== 'active') ? 'active' : 'paused';
      if (status === current) return null;

      setError('');
      choose(id, { status, pending: true });
      try {
        const save = () => api.patchSchedule(id, { status }, language);
        const saved = await optimistic(client, editRoutine(id, { status }), save, ROUTINE_QUERY_KEYS);
        choose(id, { status: saved.status || status, pending: false });
        return saved;
      } catch (failure) {
        choose(id, null);
        const text = routineRefusalText(failure, language) || t('routines.saveFailed');
        // The sheet of a deleted routine closes, so the error needs a toast.
        if (inline && !isNotFound(failure)) setError(text);
        else toast.show(text, 'error');
        return null;
      }
    },
    [client, toast, t, language, inline, choose],
  );

  const forgetChoice = useCallback(
    (id: string) => {
      if (choices.current.get(id)?.pending === false) choose(id, null);
    },
    [choose],
  );

  return {
    toggle,
    statusOf: ({ id, status }: Routine) => shownChoices.get(id)?.status ?? status,
    isPending: (id: string) => shownChoices.get(id)?.pending === true,
    forgetChoice,
    error,
    clearError: useCallback(() => setError(''), []),
  };
}
