import { View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { hasLoadFailed } from '@/lib/queryStatus';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { settingsLayout } from '@/ui/pages/SettingsScreen';
import type { useComputerState } from './useComputerState';

export function ComputersFeedback({ query }: { query: ReturnType<typeof useComputerState> }) {
  const { t } = useTranslation();
  if (!hasLoadFailed(query)) return null;
  const isAnswered = Boolean(readFailure(query.error).status);
  return (
    <View style={settingsLayout.inset}>
      <QueryFeedback query={query} errorText={isAnswered ? undefined : t('computer.loadFailed')} />
    </View>
  );
}
