import { StyleSheet, View } from 'react-native';
import type { Person } from '@/api/records/people';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type InChat, usePersonInChat } from './usePersonInChat';

/** Who wrote a message, in a chat of several people. */
export function SenderLine({ sender, ...chat }: InChat & { sender: Person }) {
  const { colors } = useTheme();
  const { name, avatar } = usePersonInChat(sender, chat);
  return (
    <View style={styles.line}>
      <PersonAvatar name={name} avatar={avatar} size={18} />
      <Text
        accessibilityRole="header"
        aria-level={2}
        numberOfLines={1}
        style={[styles.name, { color: colors.textDim }]}
      >
        {name}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { maxWidth: '80%', flexDirection: 'row', alignItems: 'center', gap: 6, marginBottom: 4 },
  name: { flexShrink: 1, fontSize: 12, lineHeight: 16 },
});
