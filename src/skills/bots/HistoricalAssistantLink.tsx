/*
 * Resolves an assistant id from the route to a chat and redirects there once the user is signed
 * in, or to the assistant tab if no chat is found.
 */
import { useQuery } from '@tanstack/react-query';
import { Redirect, useLocalSearchParams } from 'expo-router';
import { View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { asHref } from '@/navigation/openRoutes';
import { retiredAssistantQuery } from '@/render/cards/retiredAssistantQuery';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** An old link to a deleted assistant opens the chat that remains. */
export function HistoricalAssistantLink() {
  const { id = '' } = useLocalSearchParams<{ id?: string }>();
  return <SignedInPage>{() => <OpenAssistantChat assistantId={id} />}</SignedInPage>;
}

function OpenAssistantChat({ assistantId }: { assistantId: string }) {
  const { ui } = useTheme();
  // Without `retry: false`, React Query would repeat a failed lookup several times, and the user
  // would face the blank screen until the last attempt.
  const { data, isError, isPaused } = useQuery({ ...retiredAssistantQuery(assistantId), retry: false });
  if (data?.conversation_id) {
    return <Redirect href={asHref({ pathname: '/chat/[id]', params: { id: data.conversation_id } })} />;
  }
  // Reached with an answer that names no chat, after a failure, or offline, where a paused query
  // could otherwise leave the screen blank indefinitely.
  if (data || isError || isPaused) return <Redirect href={asHref('/(tabs)/assistant')} />;
  return <View style={ui.screen} />;
}
