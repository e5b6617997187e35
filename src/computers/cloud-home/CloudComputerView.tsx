/*
 * Shows the cloud computer's home: a card with a picture of its screen, rows for storage, files,
 * website data and privacy, and a way to reset it. `cloud` comes in from the parent and decides
 * what each part shows, with separate looks for loading, unknown and known. `CloudComputerView`
 * holds which sheet is open and runs the reset, while the card and the rows only report presses
 * back to it. Much of the layout is there to keep the page from jumping when the data arrives.
 */
import { Image } from 'expo-image';
import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CloudComputer } from '@/api/endpoints/devices/computers';
import { storageSize } from '@/files/fileSize';
import { groupedCount } from '@/i18n/numbers';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { Ionicons } from '@/ui/icons/Ionicons';
import { SettingsGroup, SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useBrowserThumbnail } from '../live-frame/useBrowserThumbnail';
import { CloudPrivacySheet } from './CloudPrivacySheet';
import { CardPlaceholder, ComputerCard } from './ComputerCard';
import { cloudStatus, fileCount, sleepText } from './cloudFacts';
import { homeStyles } from './homeStyles';
import { useComputerReset } from './useComputerReset';

/** A no-break space, which keeps the line's height while the text is loading. */
const BLANK_LINE = '\u00a0';

/** In seconds. While the real time is loading, an invisible text with this one keeps its space free. */
const PLACEHOLDER_SLEEP_S = 1800;

/**
 * One value for both sheets, so they can't be open together.
 */
type Panel = 'privacy' | 'reset' | null;

type CloudComputerViewProps = {
  /** Undefined while loading; null if the server doesn't know the computer's state. */
  cloud: CloudComputer | null | undefined;
  ownerId: string;
  /**
   * Read only on the first render; a later change doesn't open or close a sheet.
   */
  initialPanel?: Panel;
  onOpen: () => void;
  /** Called when the user opens one of the sheets. */
  onInteract?: () => void;
  /**
   * False leaves out the heading, for pages that already show it, and gives the lead text its
   * style for standing first.
   */
  titled?: boolean;
};

/**
 * While `cloud` is undefined, the storage row and the notes hold their places. Once it is null,
 * the storage row and the note on what is kept go, and the rows that need data stay disabled.
 * Reset works only with a known computer.
 */
export function CloudComputerView(props: CloudComputerViewProps) {
  const { cloud, ownerId, initialPanel = null, onOpen, onInteract, titled = true } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [panel, setPanel] = useState<Panel>(initialPanel);
  const { busy, error, forgetError, reset } = useComputerReset(ownerId);
  // Every sheet the user opens passes through here, so it starts without the error of an earlier
  // reset. Closing uses `setPanel(null)` directly and keeps the error.
  const show = (next: Panel) => {
    onInteract?.();
    forgetError();
    setPanel(next);
  };
  // The sheet closes only on success. After a failure it stays open, with the error inside and the
  // button ready for another try.
  const confirmReset = async () => {
    if (await reset()) setPanel(null);
  };
  // While loading, the text for 1800 seconds is laid out but invisible, so the real one can take
  // its place without moving the rows below. An empty text drops the line altogether.
  const sleep = sleepText(cloud === undefined ? PLACEHOLDER_SLEEP_S : cloud?.sleeps_after, t);
  const dim = { color: colors.textDim };
  // The reset error has two places: inside the confirm sheet while that is open, and on the page
  // once no sheet is. During a reset neither `onClose` nor the Cancel button closes the sheet, so
  // its outcome isn't missed.
  return (
    <View>
      <ScreenCard cloud={cloud} onOpen={onOpen} />
      {titled && (
        <Text accessibilityRole="header" style={[homeStyles.title, { color: colors.text }]}>
          {t('computer.cloudComputer')}
        </Text>
      )}
      <Text style={[homeStyles.lead, !titled && homeStyles.leadFirst, dim]}>{t('computer.homeLead')}</Text>
      <View style={styles.privacyLine}>
        <Ionicons name="lock-closed-outline" size={13} color={colors.textDim} />
        <Text style={[styles.privacyText, dim]}>{t('computer.homePrivate')}</Text>
      </View>
      <ContentRows cloud={cloud} onPrivacy={() => show('privacy')} />
      {cloud !== null && <SettingsNote>{t('computer.keptNote')}</SettingsNote>}
      {sleep !== '' && (
        <View aria-hidden={!cloud} style={!cloud && styles.invisible}>
          <SettingsNote style={styles.sleep}>{sleep}</SettingsNote>
        </View>
      )}
      <SettingsGroup style={homeStyles.group}>
        <SettingsRow
          last
          icon="refresh-outline"
          label={t('computer.reset')}
          disabled={!cloud || busy}
          onPress={() => show('reset')}
        />
      </SettingsGroup>
      {!panel && <ErrorLine text={error} style={styles.error} />}
      <CloudPrivacySheet visible={panel === 'privacy'} onClose={() => setPanel(null)} />
      <ConfirmSheet
        visible={panel === 'reset'}
        title={t('computer.resetConfirm')}
        message={t('computer.resetMessage')}
        onClose={() => !busy && setPanel(null)}
        actions={[
          { label: t('computer.reset'), primary: true, disabled: busy, onPress: () => void confirmReset() },
          { label: t('common.cancel'), disabled: busy, onPress: () => setPanel(null) },
        ]}
      >
        {error && <ErrorLine text={error} />}
      </ConfirmSheet>
    </View>
  );
}

function ScreenCard({ cloud, onOpen }: Pick<CloudComputerViewProps, 'cloud' | 'onOpen'>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // `!= null` rules out both undefined and null: a picture is asked for only if the state is known
  // and isn't `off`.
  const picture = useBrowserThumbnail(cloud != null && cloud.state !== 'off');
  const status = cloudStatus(cloud, t);
  const isAsleep = status?.tone === 'idle';
  // The blank line holds the hint's height while loading. Afterwards only a sleeping computer has
  // a hint, and it shows only if there is no picture.
  const hint = cloud === undefined ? BLANK_LINE : isAsleep ? t('computer.asleepHint') : undefined;
  // The fade below appends an alpha byte to this colour, from `00` (clear) to `EB` (235 of 255,
  // about 92 percent). That works only while `card` is a six-digit hex colour.
  const { card } = pageSurfaces(colors);
  // The picture is cropped from the bottom, so the top of the screen stays visible.
  // `cachePolicy="none"` keeps it out of the image library's caches.
  return (
    <ComputerCard status={status} onOpen={onOpen}>
      {picture ? (
        <>
          <Image
            source={{ uri: picture }}
            contentFit="cover"
            contentPosition="top"
            cachePolicy="none"
            accessible={false}
            accessibilityLabel=""
            style={StyleSheet.absoluteFill}
          />
          <LinearGradient colors={[`${card}00`, `${card}EB`]} style={styles.fade} />
        </>
      ) : (
        <CardPlaceholder
          icon={<Ionicons name="desktop-outline" size={24} color={colors.textDim} />}
          hint={hint}
        />
      )}
    </ComputerCard>
  );
}

type ContentRowsProps = Pick<CloudComputerViewProps, 'cloud'> & { onPrivacy: () => void };

function ContentRows({ cloud, onPrivacy }: ContentRowsProps) {
  const { t } = useTranslation();
  // The fallback covers loading and unknown alike, leaving both values undefined.
  const { storage, logged_in: sites } = cloud ?? {};
  // Without `cloud` the counts passed in are no real ones: `sites?.length ?? 0` gives 0 even while
  // loading. Null keeps the row from claiming that there is nothing. Only a known 0 becomes the
  // text for none.
  const countText = (count: number) => {
    if (!cloud) return null;
    return count ? groupedCount(count) : t('computer.noSites');
  };
  // The storage row shows while loading, disabled and without a value, and goes if the answer has
  // no storage figures. Its press opens the same files page as the row below, but with `sort:
  // 'size'`. The privacy row needs no data and is never disabled.
  return (
    <SettingsGroup style={homeStyles.group}>
      {(storage || cloud === undefined) && (
        <SettingsRow
          icon="server-outline"
          label={t('computer.storage')}
          value={
            storage
              ? t('computer.storageUsed', { size: storageSize(storage.bytes, storage.partial ?? false) })
              : null
          }
          disabled={!storage}
          onPress={() => pushPage({ pathname: '/computer-files', params: { sort: 'size' } })}
        />
      )}
      <SettingsRow
        icon="folder-outline"
        label={t('computer.files')}
        value={countText(fileCount(cloud))}
        disabled={!cloud}
        onPress={() => pushPage('/computer-files')}
      />
      <SettingsRow
        icon="globe-outline"
        label={t('computer.websiteData')}
        value={countText(sites?.length ?? 0)}
        disabled={!cloud}
        onPress={() => pushPage('/website-data')}
      />
      <SettingsRow last icon="shield-checkmark-outline" label={t('computer.privacy')} onPress={onPrivacy} />
    </SettingsGroup>
  );
}

/**
 * `invisible` works through opacity, because the text must still take up its space; the view hides
 * it from screen readers separately.
 */
const styles = StyleSheet.create({
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: '42%' },
  privacyLine: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 8, marginHorizontal: 8 },
  privacyText: { flexShrink: 1, fontSize: 13, lineHeight: 18 },
  sleep: { marginTop: 0 },
  invisible: { opacity: 0 },
  error: { marginTop: 12, marginHorizontal: 16 },
});
