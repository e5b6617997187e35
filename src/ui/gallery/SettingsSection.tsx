/*
 * Shows the settings components in a full screen, on a pushed page and directly in the gallery,
 * all with the same set of groups. Each place mounts its own copy of the groups, so a switch
 * turned off in one stays on in the others. A separate viewer shows swiping back from the edge,
 * where closing goes through the swipe view before it reaches the button that owns the open flag.
 */
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { AppSwitch } from '@/ui/controls/AppSwitch';
import { PillButton } from '@/ui/controls/PillButton';
import { type EdgeSwipeBackHandle, EdgeSwipeBackView } from '@/ui/pages/EdgeSwipeBackView';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { PushedPage } from '@/ui/pages/PushedPage';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { SettingsGroup, SettingsLabel, SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { StableModal } from '@/ui/sheets/StableModal';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { OpenSheetButton } from './OpenSheetButton';
import { Sample } from './Sample';

/**
 * `SettingsScreen` is given no `visible` prop, so it sits in a `StableModal`, and its back button
 * and the modal's close request share one `onClose`. `PushedPage` takes `visible` and `onClose`
 * itself, so the button's props are spread straight into it.
 */
export function SettingsSection() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <>
      <Sample title="Pages" row>
        <OpenSheetButton label="SettingsScreen">
          {({ visible, onClose }) => (
            <StableModal visible={visible} onRequestClose={onClose}>
              <SettingsScreen title={t('tabs.settings')} onBack={onClose}>
                <ScrollView contentContainerStyle={settingsLayout.body}>
                  <Groups />
                </ScrollView>
              </SettingsScreen>
            </StableModal>
          )}
        </OpenSheetButton>
        <OpenSheetButton label="PushedPage">
          {(page) => (
            <PushedPage {...page} title={t('tabs.settings')} background={pageSurfaces(colors).page}>
              <ScrollView contentContainerStyle={settingsLayout.body}>
                <Groups />
              </ScrollView>
            </PushedPage>
          )}
        </OpenSheetButton>
        <OpenSheetButton label="EdgeSwipeBackView">{(viewer) => <Viewer {...viewer} />}</OpenSheetButton>
      </Sample>
      <View style={[styles.page, { backgroundColor: pageSurfaces(colors).page }]}>
        <Groups />
      </View>
    </>
  );
}

/**
 * Covers the row variants: icon, detail, value, online mark, switch, busy, disabled and danger.
 * `last` is set by hand on the final row of a group with several rows, so it has to move when a
 * row is added below it.
 */
function Groups() {
  const { t } = useTranslation();
  // Drives both the switch and the retry state of the error message. It starts as true, so the
  // error first shows without a retry in progress.
  const [on, setOn] = useState(true);
  // Shared by the pressable rows, the small pill and the retry button, so a press anywhere has a
  // visible effect. From the start, one press sets `on` to false: the switch goes off and
  // `retrying` becomes true. A second press puts both back. The updater form works from the latest
  // value, even if two presses land before a render.
  const press = () => setOn((was) => !was);
  return (
    <>
      <SettingsLabel first>{t('tabs.me')}</SettingsLabel>
      <SettingsGroup>
        <SettingsRow
          label={t('tabs.files')}
          icon="folder-outline"
          detail="12"
          value="3.4 GB"
          onPress={press}
        />
        <SettingsRow label={t('tabs.discover')} icon="calendar-outline" online value={t('search.chats')} />
        <SettingsRow
          label={t('common.search')}
          icon="search-outline"
          trailing={<AppSwitch accessibilityLabel={t('common.search')} value={on} onValueChange={setOn} />}
        />
        <SettingsRow label={t('common.loading')} icon="refresh-outline" busy disabled onPress={press} last />
      </SettingsGroup>
      <SettingsNote>{t('app.updateBrowserHint')}</SettingsNote>
      <SettingsLabel trailing={<PillButton small label={t('drawer.newChat')} onPress={press} />}>
        {t('tabs.friends')}
      </SettingsLabel>
      <SettingsGroup>
        <SettingsRow
          label={t('common.rename')}
          detail={t('app.updateBrowserHint')}
          detailLines={1}
          onPress={press}
        />
        <SettingsRow label={t('common.delete')} danger onPress={press} last />
      </SettingsGroup>
      <SettingsLabel>{t('tabs.files')}</SettingsLabel>
      <SettingsGroup>
        <EmptyNote title={t('common.none')} text={t('app.updateBrowserHint')} />
      </SettingsGroup>
      <View style={settingsLayout.inset}>
        <SettingsFeedback loading />
        <SettingsFeedback error={t('common.loadFailed')} onRetry={press} retrying={!on} />
      </View>
    </>
  );
}

/**
 * Neither the modal's close request nor the back button calls `onClose` directly. Both ask the
 * swipe view to go back, and the view's `onBack` is what closes the modal, so buttons, system back
 * and swipes end in the same place. Calling `onClose` from the button would hide the modal without
 * involving the view.
 */
function Viewer({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  // Null until the swipe view is mounted, and again after it unmounts, hence the `?.` in both
  // calls: a request at such a time does nothing.
  const view = useRef<EdgeSwipeBackHandle>(null);
  return (
    <StableModal
      visible={visible}
      transparent
      accessibilityLabel={t('whatsNew.done')}
      onRequestClose={() => view.current?.goBack()}
    >
      <EdgeSwipeBackView ref={view} interactive enterOnMount onBack={onClose}>
        <View style={[styles.viewer, { backgroundColor: colors.bg }]}>
          <Text style={font.title}>{t('whatsNew.done')}</Text>
          <PillButton label={t('common.back')} onPress={() => view.current?.goBack()} />
        </View>
      </EdgeSwipeBackView>
    </StableModal>
  );
}

/**
 * The modal is transparent, so the viewer has to fill it and paint its own background. Without
 * `flex: 1` it would be only as tall as its content.
 */
const styles = StyleSheet.create({
  page: { padding: 16 },
  viewer: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16 },
});
