import { useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { BrowserState } from '@/api/endpoints/devices/cloudBrowser';
import { useTranslation } from '@/i18n/translation';
import { cutText } from '@/lib/cutText';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { SiteIcon } from '../SiteIcon';
import { siteHost } from '../siteHost';
import type { BrowserSession } from './browserSession';
import { derivePage } from './pageState';

const MAX_NAME_LENGTH = 60;

type Tab = NonNullable<BrowserState['tabs']>[number];

export function BrowserTabs({ session }: { session: BrowserSession }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { changeTab } = session.commands;
  const tabs = session.state.use(({ page }) => page.tabs);
  const canSend = session.state.use((now) => derivePage(now).canSend);
  const strip = useRef<ScrollView>(null);
  const stripWidth = useRef(0);
  if (!tabs || tabs.length < 2) return null;
  return (
    <ScrollView
      ref={strip}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="always"
      accessibilityRole="tablist"
      onLayout={({ nativeEvent: { layout } }) => {
        stripWidth.current = layout.width;
      }}
      style={styles.strip}
      contentContainerStyle={styles.tabs}
    >
      {tabs.map((tab) => (
        <TabButton
          key={tab.id}
          tab={tab}
          disabled={!canSend}
          onOpen={() => changeTab('activate', tab.id)}
          onClose={() => changeTab('close', tab.id)}
          onActiveLayout={(x, width) =>
            strip.current?.scrollTo({ x: Math.max(0, x + width / 2 - stripWidth.current / 2) })
          }
        />
      ))}
      <Touchable
        accessibilityLabel={t('browser.newTab')}
        accessibilityState={{ disabled: !canSend }}
        disabled={!canSend}
        onPress={() => changeTab('new')}
        style={[styles.add, !canSend && styles.dimmed]}
      >
        <Ionicons name="add" size={20} color={colors.textDim} />
      </Touchable>
    </ScrollView>
  );
}

type TabButtonProps = {
  tab: Tab;
  disabled: boolean;
  onOpen: () => void;
  onClose: () => void;
  onActiveLayout: (x: number, width: number) => void;
};

function TabButton({ tab, disabled, onOpen, onClose, onActiveLayout }: TabButtonProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const host = siteHost(tab.url);
  const isActive = tab.active === true;
  const name = cutText(tab.title || host || t('browser.newTab'), MAX_NAME_LENGTH);
  return (
    <View
      // The key changes when the tab becomes active, so that `onLayout` fires again.
      key={isActive ? 'active' : 'other'}
      onLayout={({ nativeEvent: { layout } }) => isActive && onActiveLayout(layout.x, layout.width)}
      style={[
        styles.tab,
        isActive && { backgroundColor: pageSurfaces(colors).card },
        disabled && styles.dimmed,
      ]}
    >
      <Touchable
        accessibilityRole="tab"
        accessibilityLabel={name}
        accessibilityState={{ selected: isActive, disabled }}
        disabled={disabled}
        onPress={() => !isActive && onOpen()}
        style={styles.name}
      >
        <SiteIcon host={host} size={16} />
        <Text numberOfLines={1} style={[styles.label, { color: isActive ? colors.text : colors.textDim }]}>
          {name}
        </Text>
      </Touchable>
      {isActive && (
        <Touchable
          accessibilityLabel={t('browser.closeTab')}
          accessibilityState={{ disabled }}
          disabled={disabled}
          hitSlop={4}
          onPress={onClose}
          style={styles.close}
        >
          <Ionicons name="close" size={16} color={colors.textDim} />
        </Touchable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { flexGrow: 0, flexShrink: 1 },
  tabs: { alignItems: 'center', gap: space.xs, paddingHorizontal: space.md, paddingBottom: space.sm },
  tab: { height: 40, maxWidth: 220, flexDirection: 'row', alignItems: 'center', borderRadius: radius.md },
  name: {
    height: 40,
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
  },
  label: { flexShrink: 1, fontSize: 13, lineHeight: 18 },
  close: { width: 32, height: 40, alignItems: 'center', justifyContent: 'center' },
  add: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center' },
  dimmed: { opacity: 0.5 },
});
