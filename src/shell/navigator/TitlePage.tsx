import type { ReactNode } from 'react';
import { View } from 'react-native';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { DrawerButton } from '@/ui/header/DrawerButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { useTheme } from '@/ui/theme/ThemeProvider';

type TitlePageProps = { title: TextKey; hasDrawerButton?: boolean; children?: ReactNode };

export function TitlePage({ title, hasDrawerButton = false, children }: TitlePageProps) {
  const { t } = useTranslation();
  const { ui } = useTheme();
  return (
    <View style={ui.screen}>
      <ScreenHeader title={t(title)} showBack={!hasDrawerButton} left={<DrawerButton />} />
      {children}
    </View>
  );
}
