import { View } from 'react-native';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { DrawerButton } from '@/ui/header/DrawerButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** A place that has its name and can be left again, and nothing of its own yet. */
export function TitlePage({ title, top = false }: { title: TextKey; top?: boolean }) {
  const { t } = useTranslation();
  const { ui } = useTheme();
  return (
    <View style={ui.screen}>
      <ScreenHeader title={t(title)} showBack={!top} left={<DrawerButton />} />
    </View>
  );
}
