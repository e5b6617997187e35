/*
 * Puts the routine list on a page of its own, with a header, a back button and a button to add a
 * routine. The route's `taskId` goes down to the list, which opens that routine and reports back
 * when it is closed. The header button and the list share one `create`, so the sheet for a new
 * routine is rendered here.
 */
import { useLocalSearchParams, useNavigation } from 'expo-router';
import { useState } from 'react';
import { SignedInPage } from '@/auth/SignedInPage';
import { useTranslation } from '@/i18n/translation';
import { openAppSection } from '@/navigation/openRoutes';
import { useGoBackOr } from '@/navigation/useGoBackOr';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { ListPage } from '@/ui/pages/ListPage';
import { RoutineSheet } from '../sheet/RoutineSheet';
import { RoutineAddButton } from './RoutineAddButton';
import { RoutineList } from './RoutineList';

/**
 * The nonce is the current time, so the parameters differ from those of an earlier call even
 * though the tab is the same.
 */
const openRoutinesTab = () =>
  openAppSection({ pathname: '/(tabs)/mine', params: { tab: 'routines', tabNonce: String(Date.now()) } });

export function ScheduledTasks() {
  const { t } = useTranslation();
  const { taskId } = useLocalSearchParams<{ taskId?: string }>();
  const { setParams } = useNavigation<{ setParams(params: { taskId: string }): void }>();
  const [isCreating, setCreating] = useState(false);
  const create = () => setCreating(true);
  const back = useGoBackOr(openRoutinesTab);
  return (
    <ListPage>
      <ScreenHeader
        divider={false}
        title={t('routines.title')}
        onBack={back}
        oneButton
        right={<RoutineAddButton onManual={create} />}
      />
      <RoutineList taskId={taskId} onTaskClosed={() => setParams({ taskId: '' })} onCreate={create} />
      {isCreating && <RoutineSheet task="new" onClose={() => setCreating(false)} />}
    </ListPage>
  );
}

/**
 * The id is the key, so a different id mounts the page anew and drops its state.
 */
export const TodayTasksScreen = () => <SignedInPage>{({ id }) => <ScheduledTasks key={id} />}</SignedInPage>;
