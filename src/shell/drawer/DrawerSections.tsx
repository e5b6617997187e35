/*
 * Lists the app's main sections as rows above the threads. A fixed table gives each row its place,
 * route, icon and label, and the drawer's navigation object decides which row is highlighted and
 * performs the move.
 */
import { StyleSheet, View } from 'react-native';
import { mainlandNetwork } from '@/api/origins/networkHints';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { openAppSection } from '@/navigation/openRoutes';
import { Touchable } from '@/ui/controls/Touchable';
import { UnreadBadge } from '@/ui/controls/UnreadBadge';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { DrawerPlace } from './drawerPlaces';
import { drawerStyles } from './drawerStyles';
import type { DrawerNavigation } from './useDrawerNavigation';

/**
 * `place` serves as React key, as the value compared with the shown place and as the target given
 * to `leave`, so it must be unique in the table.
 */
type Section = { place: DrawerPlace; path: string; icon: IconName; label: TextKey };

/**
 * A function rather than a constant, so the network hint is read on each render: the friends row
 * is labelled by 'search.friends' when it is true, and by 'tabs.friends' otherwise.
 */
const sections = (): readonly Section[] => [
  { place: 'files', path: '/(tabs)/files', icon: 'library-outline', label: 'tabs.files' },
  { place: 'today', path: '/(tabs)/mine', icon: 'alarm-outline', label: 'tabs.discover' },
  { place: 'customize', path: '/(tabs)/skills', icon: 'options-outline', label: 'drawer.customize' },
  {
    place: 'friends',
    path: '/(tabs)/friends',
    icon: 'people-outline',
    label: mainlandNetwork() ? 'search.friends' : 'tabs.friends',
  },
];

type DrawerSectionsProps = { navigation: DrawerNavigation; friendsUnread: number };

/**
 * `friendsUnread` reaches only the friends row; the others pass 0 to their badge.
 */
export function DrawerSections({ navigation, friendsUnread }: DrawerSectionsProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={[styles.sections, { borderBottomColor: colors.border }]}>
      {sections().map(({ place, path, icon, label }) => {
        // Places are unique, so at most one row is highlighted, and none when the shown place
        // isn't in the table.
        const active = navigation.shownPlace === place;
        return (
          <Touchable
            key={place}
            accessibilityState={{ selected: active }}
            onPress={() => navigation.leave(() => openAppSection(path), place)}
            style={({ pressed }) => [
              drawerStyles.row,
              (pressed || active) && { backgroundColor: colors.surfaceHi },
            ]}
          >
            <View style={drawerStyles.icon}>
              <Ionicons name={icon} size={20} color={colors.text} />
            </View>
            <View style={drawerStyles.grow}>
              <Text numberOfLines={2} style={[drawerStyles.label, styles.label, { color: colors.text }]}>
                {t(label)}
              </Text>
            </View>
            <UnreadBadge count={place === 'friends' ? friendsUnread : 0} />
          </Touchable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  sections: { paddingBottom: 8, borderBottomWidth: StyleSheet.hairlineWidth },
  label: { fontWeight: '500' },
});
