import { createContext, use } from 'react';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { space } from '@/ui/theme/scales';

/** Regenerates the reply that ordered the build; null where a reply can't be regenerated. */
export const RetryBuildContext = createContext<(() => void) | null>(null);

export function RetryBuild() {
  const { t } = useTranslation();
  const retry = use(RetryBuildContext);
  return retry && <PillButton small label={t('common.retry')} onPress={retry} style={PLACE} />;
}

const PLACE = { marginRight: space.md };
