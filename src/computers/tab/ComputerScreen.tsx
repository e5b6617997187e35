import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { openChatById } from '@/chat/requests/chatRoutes';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed, isStillLoading } from '@/lib/queryStatus';
import { openBotChat, pushPage } from '@/navigation/openRoutes';
import { BotAvatar } from '@/skills/bots/BotAvatar';
import { IconButton } from '@/ui/header/IconButton';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { CloudComputerView } from '../cloud-home/CloudComputerView';
import { computerTaskConversationId, recentComputerReading } from '../computerLists';
import { cloudScreenRoute, computerScreenRoute, isSshServer } from '../computerRoutes';
import { deviceKind, useComputersCopy } from '../computersCopy';
import { type ComputerToRemove, RemoveComputerSheet } from '../linking/RemoveComputerSheet';
import { ComputerSwitcher } from './ComputerSwitcher';
import { ComputersFeedback } from './ComputersFeedback';
import { DeviceComputerView } from './DeviceComputerView';
import { useComputerState } from './useComputerState';
import { useNewComputerTask } from './useNewComputerTask';
import { useShownComputer } from './useShownComputer';

export const ComputerScreen = () => (
  <SignedInPage>{(user) => <ComputerOverviewScreen key={user.id} ownerId={user.id} />}</SignedInPage>
);

function ComputerOverviewScreen({ ownerId }: { ownerId: string }) {
  const { t } = useTranslation();
  const copy = useComputersCopy();
  const query = useComputerState(ownerId);
  const { data, dataUpdatedAt } = query;
  const shown = useShownComputer(data);
  const { deviceId, device, label, conversationId } = shown;
  const { isStarting, startTask } = useNewComputerTask(ownerId);
  const [computerToRemove, setComputerToRemove] = useState<ComputerToRemove | null>(null);

  const computer = deviceId ? { device_id: deviceId, name: label } : null;
  /** Null while that isn't known. */
  const online = device && recentComputerReading(dataUpdatedAt) ? device.online === true : null;
  const taskId = computerTaskConversationId(data?.cloud, deviceId, conversationId);
  const task = deviceId ? null : data?.cloud?.active;
  const mayStart = !taskId && (deviceId ? device?.online === true : data !== undefined);
  return (
    <SettingsScreen
      isSection
      title={t('computer.title')}
      center={
        <ComputerSwitcher
          shown={shown}
          devices={data?.devices ?? []}
          online={online}
          loading={isStillLoading(query)}
          onRetry={hasLoadFailed(query) && !data ? () => void query.refetch() : undefined}
        />
      }
      right={
        mayStart && (
          <IconButton
            name="add"
            label={t('computer.newTask')}
            disabled={isStarting}
            onPress={() => startTask(computer)}
          />
        )
      }
    >
      <ScrollView contentContainerStyle={settingsLayout.body}>
        <ComputersFeedback query={query} />
        {taskId !== '' && (
          <SettingsGroup style={styles.task}>
            <SettingsRow
              last
              label={t('computer.openTask')}
              icon={task?.bot ? undefined : 'chatbubble-ellipses-outline'}
              leading={task?.bot && <BotAvatar bot={task.bot} size={20} />}
              onPress={() => (task?.kind === 'bot' ? openBotChat(taskId) : openChatById(taskId))}
            />
          </SettingsGroup>
        )}
        {computer ? (
          <DeviceComputerView
            name={label}
            online={online}
            kind={device ? deviceKind(device, copy) : ''}
            headless={device?.headless ?? false}
            hasTerminal={isSshServer(deviceId)}
            onOpen={() => pushPage(computerScreenRoute(computer, conversationId))}
            onRemove={device && (() => setComputerToRemove(device))}
          />
        ) : (
          <CloudComputerView
            cloud={data?.cloud}
            ownerId={ownerId}
            onInteract={shown.keepSelection}
            onOpen={() => pushPage(cloudScreenRoute(taskId, { asConversation: true }))}
          />
        )}
      </ScrollView>
      <RemoveComputerSheet
        device={computerToRemove}
        ownerId={ownerId}
        onClose={() => setComputerToRemove(null)}
        onRemoved={(id) => id === deviceId && shown.showCloud()}
      />
    </SettingsScreen>
  );
}

const styles = StyleSheet.create({ task: { marginBottom: 16 } });
