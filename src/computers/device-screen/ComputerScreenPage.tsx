/*
 * Shows the screen of one linked computer, either the user's own or one shared in a chat. The
 * route parameters choose the variant, and each variant polls its own query, looks up the device
 * by id and passes its state to `ComputerSessionView`. The name from the route fills the title
 * until the device is loaded. A device that turns out to be missing gets a message in place of the
 * session.
 */
import { useQuery } from '@tanstack/react-query';
import { Redirect, useLocalSearchParams, useRouter } from 'expo-router';
import { SignedInPage } from '@/auth/SignedInPage';
import { useTranslation } from '@/i18n/translation';
import { textOf } from '@/lib/readers';
import { asHref, openAppSection } from '@/navigation/openRoutes';
import { useGoBackOr } from '@/navigation/useGoBackOr';
import { recentComputerReading } from '../computerLists';
import { computerStateQuery } from '../computerQueries';
import { sharedComputerApp } from '../computerRoutes';
import { useComputersCopy } from '../computersCopy';
import { useViewerVisible } from '../live-frame/useViewerVisible';
import { ComputerStatePanel, StateIcon } from '../page-chrome/StatePanels';
import { NotShared } from '../shared/NotShared';
import { isNoLongerShared, useSharedComputers, useSharedTitle } from '../shared/sharedComputers';
import { ComputerSessionView } from './ComputerSessionView';
import { ScreenFrame } from './ScreenFrame';

const POLL_MS = 5000;

type Computer = { deviceId: string; name: string };

/**
 * Accepts a list that hasn't loaded; the result is undefined then, just as for an unknown id, so
 * callers must tell the two apart themselves.
 */
const findDevice = <Device extends { device_id: string }>(
  devices: readonly Device[] | null | undefined,
  id: string,
) => devices?.find((device) => device.device_id === id);

export function ComputerScreenPage() {
  const { device_id, name, conversation_id, shared } = useLocalSearchParams();
  const computer = { deviceId: textOf(device_id), name: textOf(name) };
  const sharedChatId = textOf(shared);
  // A shared chat without a device id isn't redirected: the shared variant handles it and shows
  // its "not shared" message.
  if (!computer.deviceId && !sharedChatId) return <Redirect href={asHref('/(tabs)/computer')} />;
  // The user's id is part of both keys, so switching accounts remounts the screen and no state
  // carries over.
  return (
    <SignedInPage>
      {({ id }) =>
        sharedChatId ? (
          <SharedDeviceScreen key={`${id}:${sharedChatId}`} conversationId={sharedChatId} {...computer} />
        ) : (
          <DeviceScreen key={id} userId={id} conversationId={textOf(conversation_id)} {...computer} />
        )
      }
    </SignedInPage>
  );
}

type DeviceScreenProps = Computer & { userId: string; conversationId: string };

function DeviceScreen({ userId, deviceId, name, conversationId }: DeviceScreenProps) {
  const { t } = useTranslation();
  const { notLinked } = useComputersCopy();
  const back = useGoBackOr(() => openAppSection('/(tabs)/computer'));
  // Requests run only while `useViewerVisible` returns true. The options after the spread override
  // those of the shared query.
  const { data, dataUpdatedAt, isFetching, refetch } = useQuery({
    ...computerStateQuery(userId),
    enabled: useViewerVisible(),
    // A cached response may still report control that this user has given back since.
    staleTime: 0,
    refetchInterval: POLL_MS,
  });
  const device = findDevice(data?.devices, deviceId);
  // Readings count as recent for less than 20 seconds and polls come every 5, so one failed poll
  // doesn't make the status unknown.
  const isRecent = recentComputerReading(dataUpdatedAt);
  // `||` also skips empty names, which `??` would keep.
  const title = device?.name || name || t('computer.myComputer');
  // An old cached list may lack a computer linked since, so only a recent one can prove that it
  // isn't linked.
  if (isRecent && data && !device) {
    return (
      <ScreenFrame title={title} onBack={back}>
        {() => <ComputerStatePanel icon={<StateIcon name="desktop-outline" />} title={notLinked} />}
      </ScreenFrame>
    );
  }
  // Without a recent reading `online` is null, meaning unknown, not offline. The session's key
  // remounts it when the device or chat changes. The connection check reads the refetched answer,
  // because `device` here still belongs to the render that created the callback.
  return (
    <ScreenFrame title={title} onBack={back}>
      {(screenProps) => (
        <ComputerSessionView
          key={`${deviceId}:${conversationId}`}
          {...screenProps}
          deviceId={deviceId}
          conversationId={conversationId}
          name={title}
          online={isRecent ? device?.online === true : null}
          availability={isRecent ? device?.control : null}
          platform={device?.platform}
          headless={device?.headless === true}
          checking={isFetching}
          onCheckConnection={async () => findDevice((await refetch()).data?.devices, deviceId)?.online}
        />
      )}
    </ScreenFrame>
  );
}

type SharedDeviceScreenProps = Computer & { conversationId: string };

function SharedDeviceScreen({ deviceId, name, conversationId }: SharedDeviceScreenProps) {
  const { t } = useTranslation();
  const router = useRouter();
  // Replaces this page with the chat, so going back from the chat doesn't lead here again.
  const back = useGoBackOr(() =>
    router.replace(asHref({ pathname: '/chat/[id]', params: { id: conversationId } })),
  );
  // The hook stands before `&&` so that it runs on every render, as React requires; without a
  // device id there is nothing to request.
  const { data, error, isFetching, refetch } = useSharedComputers(conversationId, {
    enabled: useViewerVisible() && deviceId !== '',
    refetchInterval: POLL_MS,
  });
  const device = findDevice(data?.computers, deviceId);
  // While the first answer is loading, `data` is undefined and the computer doesn't count as gone.
  // An error that says sharing has ended counts even if an earlier answer is still cached.
  const isGone = !deviceId || (data !== undefined && !device) || isNoLongerShared(error);
  const title = useSharedTitle(conversationId, device?.name || name || t('computer.title'));
  // Unlike the user's own screen, this one passes an `app` id that marks access through the chat,
  // and gives no `availability`.
  return (
    <ScreenFrame title={title} onBack={back}>
      {(screenProps) =>
        isGone ? (
          <NotShared />
        ) : (
          <ComputerSessionView
            key={deviceId}
            {...screenProps}
            deviceId={deviceId}
            conversationId={conversationId}
            app={sharedComputerApp(conversationId)}
            name={title}
            online={device?.online}
            platform={device?.platform}
            headless={false}
            checking={isFetching}
            onCheckConnection={async () => findDevice((await refetch()).data?.computers, deviceId)?.online}
          />
        )
      }
    </ScreenFrame>
  );
}
