import { useEffect, useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { hasUnsentTexts } from './askToSignOut';

/**
 * The warning that signing out deletes unsent texts; undefined if there are none. Computed when the page
 * opens, so that it is ready before the question, and again when the question opens.
 */
export function useUnsentWarning(ownerId: string | undefined, isAsking: boolean): string | undefined {
  const { t } = useTranslation();
  const [loses, setLoses] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: something may have been written since the page opened.
  useEffect(() => {
    let isWanted = true;
    if (ownerId) void hasUnsentTexts(ownerId).then((found) => isWanted && setLoses(found));
    return () => {
      isWanted = false;
    };
  }, [ownerId, isAsking]);
  return loses ? t('settings.signOutUnsent') : undefined;
}
