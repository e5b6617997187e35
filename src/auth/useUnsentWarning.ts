import { useEffect, useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { hasUnsentTexts } from './askToSignOut';

/**
 * Undefined if signing out deletes no unsent texts. Checked when the page opens, so that the dialog needn't
 * wait, and again when the dialog opens.
 */
export function useUnsentWarning(ownerId: string | undefined, isAsking: boolean): string | undefined {
  const { t } = useTranslation();
  const [losesTexts, setLosesTexts] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `isAsking` repeats the check, because texts may have been written meanwhile
  useEffect(() => {
    let isCurrent = true;
    if (ownerId) void hasUnsentTexts(ownerId).then((found) => isCurrent && setLosesTexts(found));
    return () => {
      isCurrent = false;
    };
  }, [ownerId, isAsking]);
  return losesTexts ? t('settings.signOutUnsent') : undefined;
}
