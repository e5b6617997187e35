import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { perPalette } from '@/ui/theme/themeStyles';
import { arrowKeys } from './arrowKeys';
import { SidewaysScroll } from './SidewaysScroll';
import { Touchable } from './Touchable';
import { useTabInView } from './useTabInView';

type Tab<Key extends string> = {
  key: Key;
  label: string;
  /** Stands after the label. */
  badge?: ReactNode;
};

type TabsProps<Key extends string> = {
  label?: string;
  tabs: readonly Tab<Key>[];
  value: Key;
  onChange: (key: Key) => void;
  /** Space before the first and after the last tab. */
  inset?: number;
  /** The tabs share the whole width. */
  equal?: boolean;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** Tabs with a line under the open one. */
export function UnderlineTabs<Key extends string>({ inset = 20, ...props }: TabsProps<Key>) {
  return <TabRow {...props} inset={inset} tabStyles={underlined(useTheme().colors)} />;
}

type ChipTabsProps<Key extends string> = TabsProps<Key> & {
  /** Color of the page, into which the row fades at its end when a button stands there. */
  fadeInto?: string;
};

/** Tabs of which the open one stands on a chip. */
export function ChipTabs<Key extends string>({ inset = 16, fadeInto, ...props }: ChipTabsProps<Key>) {
  const tabStyles = onChips(useTheme().colors);
  if (!fadeInto) return <TabRow {...props} inset={inset} tabStyles={tabStyles} />;
  return (
    <View style={styles.fading}>
      <TabRow {...props} inset={inset} fade={FADE} tabStyles={tabStyles} />
      <LinearGradient
        colors={[`${fadeInto}00`, fadeInto]}
        start={{ x: 0, y: 0 }}
        end={{ x: 1, y: 0 }}
        style={styles.fade}
      />
    </View>
  );
}

const FADE = 24;

type TabRowProps<Key extends string> = TabsProps<Key> & {
  inset: number;
  fade?: number;
  tabStyles: ReturnType<typeof underlined> | ReturnType<typeof onChips>;
};

function TabRow<Key extends string>(props: TabRowProps<Key>) {
  const { label, tabs, value, onChange, inset, equal, disabled, fade = 0, tabStyles, style } = props;
  const { rowProps, tabOnLayout } = useTabInView(value, fade);
  return (
    <SidewaysScroll
      {...arrowKeys}
      {...rowProps}
      accessibilityRole="tablist"
      accessibilityLabel={label}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={[tabStyles.strip, disabled && styles.disabled, style]}
      contentContainerStyle={[
        tabStyles.row,
        { paddingLeft: inset, paddingRight: Math.max(inset, fade) },
        equal && styles.wholeWidth,
      ]}
    >
      {tabs.map(({ key, label: text, badge }) => {
        const selected = key === value;
        return (
          <Touchable
            key={key}
            accessibilityRole="tab"
            accessibilityState={{ selected, disabled }}
            disabled={disabled}
            hitSlop={tabStyles.hitSlop}
            onPress={() => onChange(key)}
            onLayout={tabOnLayout(key)}
            style={[tabStyles.tab, selected && tabStyles.selectedTab, equal && styles.share]}
          >
            <View style={tabStyles.words}>
              <Text style={[tabStyles.label, selected && tabStyles.selectedLabel]}>{text}</Text>
              {badge}
            </View>
            {tabStyles.bar && <View style={[tabStyles.bar, selected && tabStyles.selectedBar]} />}
          </Touchable>
        );
      })}
    </SidewaysScroll>
  );
}

const strip = { flexGrow: 0, flexShrink: 0 } as const;

const underlined = perPalette((colors) => {
  const bar = { width: 22, height: 2.5, borderRadius: 1.25 };
  return {
    hitSlop: { top: 4, bottom: 4, left: 14, right: 14 },
    ...StyleSheet.create({
      strip: { ...strip, borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.border },
      row: { columnGap: 28 },
      tab: { minHeight: 40, paddingTop: 6, alignItems: 'center', justifyContent: 'flex-end' },
      selectedTab: {},
      words: { flexDirection: 'row', alignItems: 'flex-start', gap: 6, paddingBottom: 8 },
      label: {
        flexShrink: 1,
        fontSize: 16,
        lineHeight: 21,
        fontWeight: '500',
        textAlign: 'center',
        color: colors.textDim,
      },
      selectedLabel: { fontWeight: '600', color: colors.text },
      bar,
      selectedBar: { backgroundColor: colors.text },
    }),
  };
});

const onChips = perPalette((colors) => ({
  hitSlop: { top: 5, bottom: 5 },
  bar: null,
  selectedBar: null,
  ...StyleSheet.create({
    strip,
    // Scroll views clip touch areas, so the padding leaves room for the `hitSlop` of the tabs.
    row: { gap: 2, paddingVertical: 5 },
    tab: {
      minHeight: 34,
      justifyContent: 'center',
      paddingHorizontal: 12,
      paddingVertical: 7,
      borderRadius: 17,
      outlineOffset: -2,
    },
    selectedTab: { backgroundColor: pageSurfaces(colors).chip },
    words: { flexDirection: 'row', alignItems: 'center', gap: 6 },
    label: { fontSize: 14, lineHeight: 20, color: colors.textDim },
    selectedLabel: { color: colors.text },
  }),
}));

const styles = StyleSheet.create({
  wholeWidth: { width: '100%' },
  share: { flex: 1 },
  disabled: { opacity: 0.45 },
  fading: { flex: 1 },
  fade: { position: 'absolute', top: 0, bottom: 0, right: 0, width: FADE, pointerEvents: 'none' },
});
