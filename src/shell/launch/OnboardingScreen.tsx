/*
 * Shows the welcome page to a signed-in user and leaves it through a single button. While the
 * session is being restored the page stays empty, and without a user it leads to the login page.
 * The button stores that the welcome page was seen and then returns to the start page, which
 * decides where to go next.
 */
import { Redirect, router } from 'expo-router';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useAuth } from '@/auth/AuthProvider';
import { useTranslation } from '@/i18n/translation';
import { markOnboarded } from '@/navigation/onboardedFlag';
import { AccountButton } from '@/ui/controls/AccountButton';
import { useColumn } from '@/ui/layout/contentColumn';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function Onboarding() {
  const { t } = useTranslation();
  const { colors, font, ui } = useTheme();
  const { user, initializing } = useAuth();
  const column = useColumn();
  const [leaving, setLeaving] = useState(false);

  // `user` isn't settled yet, so redirecting now could send a signed-in user to the login page.
  // The hooks stay above these returns, because React needs them in the same order at each render.
  if (initializing) return <View style={ui.screen} />;
  if (!user) return <Redirect href="/login" />;

  const start = async () => {
    setLeaving(true);
    // Awaited, because the start page reads this flag when it opens. Replacing the page also keeps
    // the way back from leading here again.
    await markOnboarded();
    router.replace('/');
  };
  return (
    <SafeAreaView style={ui.screen}>
      <ScrollView contentContainerStyle={[styles.body, column]}>
        <Text accessibilityRole="header" style={[font.display, styles.centered]}>
          {t('onboarding.title')}
        </Text>
        <Text style={[font.body, styles.centered, { color: colors.textDim }]}>
          {t('onboarding.subtitle')}
        </Text>
      </ScrollView>
      <View style={[styles.footer, { borderTopColor: colors.border }]}>
        <View style={column}>
          <AccountButton label={t('onboarding.start')} loading={leaving} onPress={start} />
        </View>
      </View>
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  body: { flexGrow: 1, justifyContent: 'center', padding: space.xl, gap: space.md },
  centered: { textAlign: 'center' },
  footer: { padding: space.lg, borderTopWidth: StyleSheet.hairlineWidth },
});
