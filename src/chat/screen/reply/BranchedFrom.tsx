import { StyleSheet, View } from 'react-native';
import { openChatById } from '@/chat/requests/chatRoutes';
import { assistantChatTitle, visibleTemporaryChatTitle } from '@/chat/requests/chatTitles';
import { useThread } from '@/conversations/threads/useThread';
import type { MessageMetadata } from '@/conversations/transcript/messageMetadata';
import { useTranslation } from '@/i18n/translation';
import { plainWords } from '@/render/plain-text/plainWords';
import { ReplyIcon } from '@/render/steps/reply-actions/ReplyIcon';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Origin = NonNullable<MessageMetadata['branched_from']>;

/** The line below the messages that a branch has copied from another chat, which it names. */
export function BranchedFrom({ origin }: { origin: Origin }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const thread = useThread(origin.conversation_id);
  const originTitle = thread?.title ?? origin.title;
  const title =
    thread?.kind === 'ai'
      ? assistantChatTitle(originTitle, t('drawer.assistant'))
      : plainWords(visibleTemporaryChatTitle(originTitle)) || t('drawer.newChat');
  const line = <View style={[styles.line, { backgroundColor: colors.border }]} />;
  return (
    <View style={styles.divider}>
      {line}
      <Touchable hitSlop={14} onPress={() => openChatById(origin.conversation_id)} style={styles.entry}>
        <ReplyIcon name="branch" size={14} color={colors.textDim} />
        <Text numberOfLines={1} style={[styles.title, { color: colors.textDim }]}>
          {t('chat.branchedFrom', { title })}
        </Text>
      </Touchable>
      {line}
    </View>
  );
}

const styles = StyleSheet.create({
  divider: { flexDirection: 'row', alignItems: 'center', gap: space.md, marginTop: 6 },
  line: { flex: 1, minWidth: space.lg, height: StyleSheet.hairlineWidth },
  entry: { maxWidth: '78%', flexDirection: 'row', alignItems: 'center', gap: 6 },
  title: { flexShrink: 1, fontSize: 12, lineHeight: 16 },
});
