/*
 * Reads the task data of a message and draws up to two links from it, one to the routine and one
 * to the chat it came from. Data that can't be read draws nothing, and without a chat id only the
 * first link appears. Both links share one component, which opens its route on press.
 */
import { StyleSheet, View } from 'react-native';
import type { MessageMetadata } from '@/conversations/transcript/messageMetadata';
import { useTranslation } from '@/i18n/translation';
import { id, record, text } from '@/lib/readers';
import { encodeUriPart } from '@/lib/uriPart';
import { pushPage, type Route } from '@/navigation/openRoutes';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/**
 * Only `task_id` is used without a fallback below; the other three may be missing.
 */
const readTask = record({ task_id: id }, { title: text, from_conversation_id: id, from_title: text });

/** Names the routine that wrote the message, and the chat in which the routine was created. */
export function RoutineLine({ task }: { task: MessageMetadata['scheduled_task'] }) {
  const { t } = useTranslation();
  const values = readTask(task);
  if (!values) return null;
  const { task_id, title, from_conversation_id: chatId, from_title } = values;
  // A chat title of only spaces counts as missing: '  ' is trimmed to '', which `||` replaces with
  // '…', while `??` would keep it.
  return (
    <View style={styles.line}>
      <Entry
        icon="repeat-outline"
        label={title ?? ''}
        route={{ pathname: '/today-tasks', params: { taskId: task_id } }}
      />
      {chatId && (
        <Entry
          icon="chatbubble-outline"
          label={t('routines.fromChat', { title: from_title?.trim() || '…' })}
          route={`/chat/${encodeUriPart(chatId)}`}
        />
      )}
    </View>
  );
}

/**
 * The text is 16 high, and the slop of 12 above and below makes about 40 to touch.
 */
function Entry({ icon, label, route }: { icon: IconName; label: string; route: Route }) {
  const { colors } = useTheme();
  return (
    <Touchable hitSlop={12} onPress={() => pushPage(route)} style={styles.entry}>
      <Ionicons name={icon} size={14} color={colors.textDim} />
      <Text numberOfLines={1} style={[styles.label, { color: colors.textDim }]}>
        {label}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.lg, rowGap: space.xs },
  entry: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 6 },
  label: { flexShrink: 1, fontSize: 12, lineHeight: 16 },
});
