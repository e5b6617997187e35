import { Redirect, router, useFocusEffect, useLocalSearchParams } from 'expo-router';
import { useCallback } from 'react';
import { View } from 'react-native';
import { asHref } from '@/navigation/openRoutes';
import { useTheme } from '@/ui/theme/ThemeProvider';

// Old links and notifications may still contain these paths.

export function AppsRedirect() {
  const params = useLocalSearchParams<Record<string, string>>();
  return <Redirect href={asHref({ pathname: '/(tabs)/files', params })} />;
}

export const RetiredAssistants = () => <Redirect href={asHref('/(tabs)/assistant')} />;

export const CommunityTab = () => (
  <Redirect href={asHref({ pathname: '/(tabs)/friends', params: { tab: 'community' } })} />
);

/** Connectors are on the skills page now. Redirects at each visit, because a tab stays mounted. */
export function ConnectorsScreen() {
  const { ui } = useTheme();
  useFocusEffect(
    useCallback(() => {
      const params = { scope: 'connectors', scopeNonce: String(Date.now()) };
      router.replace(asHref({ pathname: '/(tabs)/skills', params }));
    }, []),
  );
  return <View style={ui.screen} />;
}

export const MyAppsRetired = () => <Redirect href={asHref('/(tabs)/files')} />;
export const MyQr = () => <Redirect href={asHref('/(tabs)/friends')} />;
