import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { ChipTabs } from '@/ui/controls/Tabs';
import { useColumn } from '@/ui/layout/contentColumn';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { todayTexts } from './todayTexts';

/** 'chat' is the "Today" tab. The names also appear in links. */
const HUB_TABS = ['routines', 'chat'] as const;
export type HubTab = (typeof HUB_TABS)[number];

export const readHubTab = (value: unknown) => HUB_TABS.find((tab) => tab === value);

type HubTabsProps = {
  selected: HubTab;
  showsTodayDot: boolean;
  onSelect: (tab: HubTab) => void;
};

export function HubTabs({ selected, showsTodayDot, onSelect }: HubTabsProps) {
  const copy = useCopy(todayTexts);
  const column = useColumn();
  return (
    <ChipTabs
      tabs={HUB_TABS.map((key) => ({
        key,
        label: copy.tabs[key],
        badge: key === 'chat' && showsTodayDot && <NeedsUserDot />,
      }))}
      value={selected}
      onChange={onSelect}
      style={column}
    />
  );
}

function NeedsUserDot() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <>
      <View style={[styles.dot, { backgroundColor: colors.warning }]} />
      <ScreenReaderText>{t('routines.needs_user')}</ScreenReaderText>
    </>
  );
}

const styles = StyleSheet.create({
  dot: { width: 6, height: 6, borderRadius: 3 },
});
