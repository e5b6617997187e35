import { StyleSheet, View } from 'react-native';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { AssistantMark } from '@/render/steps/status/AssistantMark';
import { isSharedThread } from '@/sharing/membership/chatPeople';
import { BotAvatar, BotAvatars } from '@/skills/bots/BotAvatar';
import { Ionicons } from '@/ui/icons/Ionicons';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { useTheme } from '@/ui/theme/ThemeProvider';

export const ThreadMark = ({ thread }: { thread: ThreadItem }) => (
  <View style={styles.box}>
    <Mark thread={thread} />
  </View>
);

function Mark({ thread }: { thread: ThreadItem }) {
  const { colors } = useTheme();
  const { kind, bot, bots, title, avatar, routine } = thread;
  if ((kind === 'bot' || kind === 'bot_dm') && bot) return <BotAvatar bot={bot} size={24} />;
  if (kind === 'bot_group') return <BotAvatars bots={bots ?? []} size={20} />;
  if (kind === 'room') return <PersonAvatar name={title} avatar={avatar} size={24} />;
  if (kind === 'ai') return <AssistantMark color={colors.text} />;
  if (isSharedThread(thread)) return <Ionicons name="people-outline" size={16} color={colors.textDim} />;
  if (routine) return <Ionicons name="alarm-outline" size={16} color={colors.textDim} />;
  return <Ionicons name="chatbubble-outline" size={15} color={colors.textDim} />;
}

const styles = StyleSheet.create({
  box: { width: 24, height: 24, alignItems: 'center', justifyContent: 'center' },
});
