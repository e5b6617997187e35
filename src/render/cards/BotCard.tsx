/*
 * Loads one retired assistant by its id and shows a single row that follows the query: a spinner
 * while there is neither data nor error, then the chat's title, a note that it is deleted, or an
 * offer to try again. A tap opens the chat or repeats the query, depending on what was found.
 */
import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { isGone } from '@/api/request/apiError';
import { useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { pushPage } from '@/navigation/openRoutes';
import { Spinner } from '@/ui/controls/Spinner';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { BotCard as BotCardData } from '../markup/botTags';
import { CardFrame } from './CardFrame';
import { cardStyles } from './cardStyles';
import { retiredAssistantQuery } from './retiredAssistantQuery';

/** Opens the chat of a retired assistant. */
export default function BotCard({ data: { id } }: { data: BotCardData }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const look = cardStyles(colors);
  const focused = useIsFocused();
  // The query runs only while the screen is in focus. A card first mounted on a screen behind
  // another keeps its spinner until that screen comes forward.
  const { data, error, refetch } = useQuery({ ...retiredAssistantQuery(id), enabled: focused });
  if (!data && !error) return <Spinner style={styles.waiting} />;

  // Data wins over an error: if a later fetch fails, the title already loaded stays and still
  // opens the chat.
  const gone = !data && isGone(readFailure(error).status);
  const conversationId = data?.conversation_id;
  // Without a conversation id a tap fetches again, which serves the "retry" title.
  const open = () => {
    if (conversationId) pushPage({ pathname: '/chat/[id]', params: { id: conversationId } });
    else void refetch();
  };
  const title = data ? data.title || t('messages.tempChat') : t(gone ? 'common.deleted' : 'common.retry');
  // A deleted chat gets no `onPress`, since neither opening nor fetching again would help.
  return (
    <CardFrame onPress={gone ? undefined : open}>
      <View style={[look.row, styles.row]}>
        <Text numberOfLines={1} style={[look.title, styles.title, gone && { color: colors.textDim }]}>
          {title}
        </Text>
        {data && <Ionicons name="chevron-forward" size={18} color={colors.textDim} />}
      </View>
    </CardFrame>
  );
}

/**
 * The spinner is as high as the row's least height, so the text below doesn't jump when the title
 * arrives.
 */
const styles = StyleSheet.create({
  row: { minHeight: 48 },
  waiting: { height: 48 },
  title: { flex: 1 },
});
