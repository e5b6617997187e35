import { createContext, use } from 'react';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { space } from '@/ui/theme/scales';

/** Asks for the reply once more that has ordered a build; null where that can't be done. */
export const RetryBuildContext = createContext<(() => void) | null>(null);

/** What helps when a build came to nothing. */
export function RetryBuild() {
  const { t } = useTranslation();
  const retry = use(RetryBuildContext);
  return retry && <PillButton small label={t('common.retry')} onPress={retry} style={PLACE} />;
}

const PLACE = { marginRight: space.md };
