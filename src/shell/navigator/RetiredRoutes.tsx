import { Redirect, router, useFocusEffect, useLocalSearchParams } from 'expo-router';
import { useCallback } from 'react';
import { View } from 'react-native';
import { asHref } from '@/navigation/openRoutes';
import { useTheme } from '@/ui/theme/ThemeProvider';

// Paths of earlier versions: links and notifications may still lead to them.

export function AppsRedirect() {
  const params = useLocalSearchParams<Record<string, string>>();
  return <Redirect href={asHref({ pathname: '/(tabs)/files', params })} />;
}

export const RetiredAssistants = () => <Redirect href={asHref('/(tabs)/assistant')} />;

export const CommunityTab = () => (
  <Redirect href={asHref({ pathname: '/(tabs)/friends', params: { tab: 'community' } })} />
);

/** The connectors moved into the skills page. Led there at each visit, since a tab stays mounted. */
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
