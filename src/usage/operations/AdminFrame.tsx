/*
 * Gives the operator screens a common frame: padding for the safe area on all four sides, a header
 * with a title and a way back, and the content below.
 */
import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useCopy } from '@/i18n/useCopy';
import { asHref } from '@/navigation/openRoutes';
import { useGoBackOr } from '@/navigation/useGoBackOr';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ADMIN_COPY } from './adminCopy';

type AdminFrameProps = {
  /**
   * Takes the place of leaving the screen; AdminPage uses it to step back inside the web page
   * first.
   */
  onBack?: () => void;
  children: ReactNode;
};

export function AdminFrame({ onBack, children }: AdminFrameProps) {
  const { ui } = useTheme();
  const { title } = useCopy(ADMIN_COPY);
  const router = useRouter();
  // Replacing, not pushing, keeps this screen out of the history, so that going back from the
  // settings doesn't return here.
  const leave = useGoBackOr(() => router.replace(asHref('/(tabs)/settings')));
  const { top, right, bottom, left } = useSafeAreaInsets();
  const insets = { paddingTop: top, paddingRight: right, paddingBottom: bottom, paddingLeft: left };
  return (
    <View style={[ui.screen, insets]}>
      <ScreenHeader title={title} onBack={onBack ?? leave} />
      {children}
    </View>
  );
}
