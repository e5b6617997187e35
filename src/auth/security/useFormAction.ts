import { useCallback, useRef, useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { securityErrorText } from './securityErrors';

export type FormAction = ReturnType<typeof useFormAction>;

/** What a form does for its account: one thing at a time, and a sentence when it fails. */
export function useFormAction() {
  const { t } = useTranslation();
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState('');
  const running = useRef(false);

  const run = useCallback(
    async (work: () => Promise<unknown>) => {
      if (running.current) return;
      running.current = true;
      setBusy(true);
      setError('');
      try {
        await work();
      } catch (failure) {
        setError(securityErrorText(failure, t));
      } finally {
        running.current = false;
        setBusy(false);
      }
    },
    [t],
  );
  return { busy, error, setError, run };
}
