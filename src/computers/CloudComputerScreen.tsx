/*
 * Shows the signed-in user's cloud computer on a settings page of its own. One query feeds both
 * the feedback line and the view below it, which gets undefined until there is data. Opening the
 * computer pushes its screen route, with the conversation of the active task if there is one.
 */
import { useLocalSearchParams } from 'expo-router';
import { ScrollView } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { CloudComputerView } from './cloud-home/CloudComputerView';
import { cloudScreenRoute } from './computerRoutes';
import { ComputersFeedback } from './tab/ComputersFeedback';
import { useComputerState } from './tab/useComputerState';

/**
 * The key remounts the page when the account changes, so no state is carried over to another user.
 */
export const CloudComputerScreen = () => (
  <SignedInPage>{(user) => <CloudHome key={user.id} ownerId={user.id} />}</SignedInPage>
);

function CloudHome({ ownerId }: { ownerId: string }) {
  const { t } = useTranslation();
  // Only `privacy` opens a sheet on arrival; other values are ignored.
  const { panel } = useLocalSearchParams<{ panel?: string }>();
  const query = useComputerState(ownerId);
  const { data } = query;
  const openScreen = () => {
    const taskConversationId = data?.cloud?.active?.conversation_id ?? '';
    pushPage(cloudScreenRoute(taskConversationId, { asConversation: true }));
  };
  // The page header already carries the title, hence `titled={false}`.
  return (
    <SettingsScreen title={t('computer.cloudComputer')}>
      <ScrollView contentContainerStyle={settingsLayout.body}>
        <ComputersFeedback query={query} />
        <CloudComputerView
          cloud={data?.cloud}
          ownerId={ownerId}
          initialPanel={panel === 'privacy' ? 'privacy' : null}
          onOpen={openScreen}
          titled={false}
        />
      </ScrollView>
    </SettingsScreen>
  );
}
