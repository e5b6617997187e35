import { useQuery } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { namesAmong, type Person } from '@/api/records/people';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { membersQuery } from './membersQuery';

type InChat = { conversationId: string; ownId: string };

/** Somebody as others in a chat are to see them: apart from those who are called alike. */
export function usePersonInChat(person: Person, { conversationId, ownId }: InChat): Person {
  // The header of the chat reads them. Whoever left may have been called like somebody who is still there.
  const { data } = useQuery({ ...membersQuery(conversationId, ownId), enabled: false });
  const people = [...(data?.owner ? [data.owner] : []), ...(data?.members ?? [])];
  const known = people.find(({ user_id }) => user_id === person.user_id);
  return known ?? { ...person, name: namesAmong([...people, person])(person) };
}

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
