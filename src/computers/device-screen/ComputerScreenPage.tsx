import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams, useRouter } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/auth/SignedInPage';
import { useTranslation } from '@/i18n/translation';
import { openAppSection } from '@/navigation/openRoutes';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import { recentComputerReading } from '../computerLists';
import { computerStateQuery } from '../computerQueries';
import { useViewerVisible } from '../live-frame/useViewerVisible';
import type { ComputerPageAction, ComputerPageStatus } from '../page-chrome/ActionCapsule';
import { ComputerFloatingBack, FLOATING_TOP_INSET } from '../page-chrome/ComputerFloatingBack';
import { ComputerPageHeader } from '../page-chrome/ComputerPageHeader';
import { useComputerPageColor } from '../page-chrome/pageLook';
import { useComputerLandscape, useComputerRotation } from '../remote-picture/remoteRotation';
import { ComputerSessionView } from './ComputerSessionView';

const READ_AGAIN_MS = 5000;

type Parameters = { deviceId: string; name: string; conversationId: string };

const one = (value: string | string[] | undefined) => (typeof value === 'string' ? value : '');

/** The screen of a linked computer: one's own, or one that a chat's owner lends. */
export function ComputerScreenPage() {
  const given = useLocalSearchParams<{ device_id?: string; name?: string; conversation_id?: string }>();
  const parameters = {
    deviceId: one(given.device_id),
    name: one(given.name),
    conversationId: one(given.conversation_id),
  };
  return <SignedInPage>{({ id }) => <DeviceScreen key={id} userId={id} {...parameters} />}</SignedInPage>;
}

function DeviceScreen({ userId, deviceId, name, conversationId }: Parameters & { userId: string }) {
  const { t } = useTranslation();
  const isVisible = useViewerVisible();
  useComputerRotation();
  const query = useQuery({
    ...computerStateQuery(userId),
    enabled: isVisible && deviceId !== '',
    refetchInterval: READ_AGAIN_MS,
  });
  const find = (devices: NonNullable<typeof query.data>['devices']) =>
    devices?.find((device) => device.device_id === deviceId);
  const device = find(query.data?.devices);
  const isRecent = recentComputerReading(query.dataUpdatedAt);
  const title = device?.name || name || t('computer.myComputer');
  const back = useBack(() => openAppSection('/(tabs)/computer'));
  return (
    <ScreenFrame title={title} onBack={back}>
      {(frame) =>
        deviceId !== '' && (
          <ComputerSessionView
            key={`${deviceId}:${conversationId}`}
            {...frame}
            deviceId={deviceId}
            conversationId={conversationId}
            app=""
            name={title}
            online={isRecent ? (device?.online ?? false) : null}
            availability={isRecent ? device?.control : null}
            platform={device?.platform}
            headless={device?.headless === true}
            checking={query.isFetching}
            onCheckConnection={async () => find((await query.refetch()).data?.devices)?.online}
            onLeave={back}
          />
        )
      }
    </ScreenFrame>
  );
}

/** Where nothing lies behind the page, it leads to where it belongs. */
function useBack(otherwise: () => void) {
  const router = useRouter();
  return () => (router.canGoBack() ? router.back() : otherwise());
}

type FrameOfSession = {
  onStatus: (status: ComputerPageStatus) => void;
  onAction: (action: ComputerPageAction | null) => void;
  topInset: number;
};

type ScreenFrameProps = {
  title: string;
  onBack: () => void;
  children: (frame: FrameOfSession) => ReactNode;
};

/** Upright the screen has a header; on its side the picture has the whole page. */
function ScreenFrame({ title, onBack, children }: ScreenFrameProps) {
  const [status, onStatus] = useState<ComputerPageStatus | null>(null);
  const [action, onAction] = useState<ComputerPageAction | null>(null);
  const isLandscape = useComputerLandscape();
  const { top, bottom, left, right } = useSafeAreaInsets();
  // The keyboard stands where the edge was.
  const paddingBottom = useKeyboardVisible() ? 0 : bottom;
  const insets = { paddingTop: top, paddingBottom, paddingLeft: left, paddingRight: right };
  return (
    <View style={[styles.page, insets, { backgroundColor: useComputerPageColor() }]}>
      {!isLandscape && <ComputerPageHeader title={title} status={status} action={action} onBack={onBack} />}
      <View style={styles.page}>
        {children({ onStatus, onAction, topInset: isLandscape ? FLOATING_TOP_INSET : 0 })}
        {isLandscape && <ComputerFloatingBack onBack={onBack} status={status} action={action} />}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
