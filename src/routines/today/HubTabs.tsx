import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { Touchable } from '@/ui/controls/Touchable';
import { useColumn } from '@/ui/layout/contentColumn';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { routineSurfaces } from '../routineColors';
import { todayTexts } from './todayTexts';

const HUB_TABS = ['routines', 'chat'] as const;
export type HubTab = (typeof HUB_TABS)[number];

export const readHubTab = (value: unknown) => HUB_TABS.find((tab) => tab === value);

type HubTabsProps = {
  selected: HubTab;
  marksToday: boolean;
  onSelect: (tab: HubTab) => void;
};

export function HubTabs({ selected, marksToday, onSelect }: HubTabsProps) {
  const { t } = useTranslation();
  const copy = useCopy(todayTexts);
  const { colors } = useTheme();
  return (
    <View {...arrowKeys} accessibilityRole="tablist" style={[styles.tabs, useColumn()]}>
      {HUB_TABS.map((tab) => {
        const isSelected = tab === selected;
        return (
          <Touchable
            key={tab}
            accessibilityRole="tab"
            accessibilityState={{ selected: isSelected }}
            hitSlop={{ top: 4, bottom: 4 }}
            onPress={() => onSelect(tab)}
            style={[styles.tab, isSelected && { backgroundColor: routineSurfaces(colors).chip }]}
          >
            <Text style={[styles.label, { color: isSelected ? colors.text : colors.textDim }]}>
              {copy.tabs[tab]}
            </Text>
            {tab === 'chat' && marksToday && (
              <>
                <View style={[styles.dot, { backgroundColor: colors.warning }]} />
                <ScreenReaderText>{t('routines.needs_user')}</ScreenReaderText>
              </>
            )}
          </Touchable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  tabs: { flexDirection: 'row', gap: 4, paddingHorizontal: 16, paddingVertical: 4 },
  tab: {
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 14,
    borderRadius: 18,
  },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  dot: { width: 6, height: 6, borderRadius: 3 },
});
