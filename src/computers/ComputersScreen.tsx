/*
 * Lists the user's computers: the cloud computer, their own devices and their servers, followed by
 * a link to the saved logins. The device list comes from one query and is split into the two
 * groups on each render. The Edit button switches the device rows between two modes: normally a
 * press opens the computer, while editing each row offers a Remove button instead. Removing and
 * adding happen in sheets that are steered by the state of `ComputersContent`.
 */
import { useIsFocused } from 'expo-router';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { LocalDevice } from '@/api/endpoints/devices/computers';
import { SignedInPage } from '@/auth/SignedInPage';
import { agoLabel } from '@/i18n/dateLabels';
import { type Translate, useTranslation } from '@/i18n/translation';
import { isStillLoading } from '@/lib/queryStatus';
import { pushPage } from '@/navigation/openRoutes';
import { useBackCloses } from '@/platform/screen/layers';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { Touchable } from '@/ui/controls/Touchable';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SettingsGroup, SettingsLabel, SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CloudGlyph, DeviceGlyph } from './ComputerGlyphs';
import { groupComputers } from './computerLists';
import { cloudHomeRoute, computerScreenRoute } from './computerRoutes';
import { type ComputersCopy, deviceKind, useComputersCopy } from './computersCopy';
import { type ComputerToRemove, RemoveComputerSheet } from './linking/RemoveComputerSheet';
import { UseOnComputerSheet } from './linking/UseOnComputerSheet';
import { useComputerState } from './tab/useComputerState';

const POLL_MS = 15_000;

/**
 * The key gives each account a fresh page, so edit mode or an open sheet doesn't survive a change
 * of user.
 */
export const ComputersScreen = () => (
  <SignedInPage>{(user) => <ComputersContent key={user.id} ownerId={user.id} />}</SignedInPage>
);

function ComputersContent({ ownerId }: { ownerId: string }) {
  const { t, i18n } = useTranslation();
  const copy = useComputersCopy();
  const query = useComputerState(ownerId, POLL_MS);
  const [isEditing, setEditing] = useState(false);
  const [isAdding, setAdding] = useState(false);
  // The chosen computer doubles as the sheet's state: null means that nothing is to be removed.
  const [computerToRemove, setComputerToRemove] = useState<ComputerToRemove | null>(null);
  // Also empty as long as the query has no data. The `setEditing` below runs during render, which
  // makes React render again at once; by then `isEditing` is false, so it can't loop.
  const devices = query.data?.devices ?? [];
  // Once the last computer is removed, there is nothing left to edit.
  if (isEditing && !devices.length) setEditing(false);
  // The links to logins and to the SSH server still work while editing, and this screen stays
  // mounted beneath the page they open. Without the focus check it would go on claiming the back
  // action there.
  const isFocused = useIsFocused();
  useBackCloses(isEditing && isFocused, () => setEditing(false));

  const { mine, servers } = groupComputers(devices, i18n.language);
  // A row gets either `onOpen` or `onRemove`, never both, so a press while editing can't leave the
  // page by mistake.
  const deviceRow = (device: LocalDevice) => (
    <DeviceRow
      key={device.device_id}
      device={device}
      onOpen={isEditing ? undefined : () => pushPage(computerScreenRoute(device))}
      onRemove={isEditing ? () => setComputerToRemove(device) : undefined}
    />
  );
  // The cloud row stands outside the loading check and is there from the start; the spinner
  // replaces only the groups below it. `QueryFeedback` appears only without data, so a failed
  // refresh leaves the known list in place without a message. The rows for adding stay even if a
  // group is empty.
  return (
    <SettingsScreen
      title={copy.computers}
      right={
        devices.length > 0 && (
          <TextButton
            strong={isEditing}
            label={isEditing ? copy.done : copy.edit}
            onPress={() => setEditing(!isEditing)}
          />
        )
      }
    >
      <ScrollView contentContainerStyle={settingsLayout.body}>
        <SettingsGroup>
          <CloudRow onPress={isEditing ? undefined : () => pushPage(cloudHomeRoute())} />
        </SettingsGroup>
        {isStillLoading(query) ? (
          <View style={styles.waiting}>
            <LateSpinner after={200} />
          </View>
        ) : (
          <>
            <SettingsLabel>{copy.mineGroup}</SettingsLabel>
            <SettingsGroup>
              {mine.map(deviceRow)}
              <SettingsRow last icon="add" label={copy.add} onPress={() => setAdding(true)} />
            </SettingsGroup>
            <View style={settingsLayout.inset}>{!query.data && <QueryFeedback query={query} />}</View>
            <SettingsNote>{copy.note}</SettingsNote>
            <SettingsLabel>{copy.serverGroup}</SettingsLabel>
            <SettingsGroup>
              {servers.map(deviceRow)}
              <SettingsRow
                last
                icon="add"
                label={copy.addServer}
                detail="SSH"
                onPress={() => pushPage('/ssh-server')}
              />
            </SettingsGroup>
            <SettingsLabel>{copy.browserGroup}</SettingsLabel>
            <SettingsGroup>
              <SettingsRow
                last
                icon="key-outline"
                label={t('logins.title')}
                detail={copy.loginsDetail}
                onPress={() => pushPage('/saved-logins')}
              />
            </SettingsGroup>
          </>
        )}
      </ScrollView>
      <RemoveComputerSheet
        device={computerToRemove}
        ownerId={ownerId}
        onClose={() => setComputerToRemove(null)}
      />
      <UseOnComputerSheet visible={isAdding} onClose={() => setAdding(false)} />
    </SettingsScreen>
  );
}

/**
 * `online` is fixed here: the row doesn't look at the state of the cloud computer. While editing,
 * `onPress` is undefined, as this computer can't be removed from the list.
 */
function CloudRow({ onPress }: { onPress?: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const copy = useComputersCopy();
  return (
    <SettingsRow
      last
      online
      leading={<CloudGlyph size={22} color={colors.text} />}
      label={t('chat.runLocationCloud')}
      detail={copy.cloudDetail}
      onPress={onPress}
    />
  );
}

function deviceDetail(device: LocalDevice, copy: ComputersCopy, t: Translate): string {
  // `last_seen` counts seconds, whereas `Date` takes milliseconds: 1,700,000,000 has to become
  // 1,700,000,000,000. Left as it is, it would give a day in January 1970.
  const { online, last_seen: seconds, platform, device_id } = device;
  // Without `headless`, because the heading above already says that it is a server.
  if (online) return [copy.online, deviceKind({ device_id, platform }, copy)].filter(Boolean).join(' · ');
  // A missing time and 0 both give the plain offline text, so no date from 1970 can show up.
  return seconds ? copy.lastOnline(agoLabel(new Date(seconds * 1000), t)) : copy.offline;
}

type DeviceRowProps = { device: LocalDevice; onOpen?: () => void; onRemove?: () => void };

function DeviceRow({ device, onOpen, onRemove }: DeviceRowProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const copy = useComputersCopy();
  // `||` rather than `??`, so that an empty name is replaced as well.
  const name = device.name || t('computer.myComputer');
  // A device whose state is missing counts as offline, just as in `deviceDetail`.
  const online = device.online ?? false;
  // All Remove buttons look the same, so the spoken label adds the computer's name to tell them
  // apart for a screen reader.
  return (
    <SettingsRow
      leading={<DeviceGlyph size={22} color={online ? colors.text : colors.textDim} />}
      label={name}
      labelLines={2}
      detail={deviceDetail(device, copy, t)}
      online={online}
      onPress={onOpen}
      trailing={
        onRemove && (
          <TextButton danger label={copy.remove} spoken={`${copy.remove} ${name}`} onPress={onRemove} />
        )
      }
    />
  );
}

/**
 * `spoken` replaces the visible label for screen readers and defaults to it. `strong` changes only
 * the weight and `danger` only the colour, so the two can be combined.
 */
type TextButtonProps = {
  label: string;
  spoken?: string;
  strong?: boolean;
  danger?: boolean;
  onPress: () => void;
};

/**
 * The slop adds 8 above and below the minimum height of 36, which makes a touch area at least 52
 * high.
 */
function TextButton({ label, spoken = label, strong, danger, onPress }: TextButtonProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      rippleBorderless
      accessibilityLabel={spoken}
      hitSlop={8}
      onPress={onPress}
      style={styles.button}
    >
      <Text style={[styles.label, strong && styles.strong, { color: danger ? colors.danger : colors.text }]}>
        {label}
      </Text>
    </Touchable>
  );
}

/**
 * The minimum height of `waiting` holds room for the spinner, so the page doesn't collapse while
 * the list is loading.
 */
const styles = StyleSheet.create({
  waiting: { minHeight: 120, justifyContent: 'center' },
  button: { minHeight: 36, justifyContent: 'center', paddingHorizontal: 4 },
  label: { fontSize: 16, lineHeight: 22 },
  strong: { fontWeight: '600' },
});
