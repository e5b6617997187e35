/*
 * Draws a small avatar and a name on one line; `SenderLine` uses it with the person that
 * `usePersonInChat` returns.
 */
import { StyleSheet, View } from 'react-native';
import type { Person } from '@/api/records/people';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type WriterLineProps = { person: Pick<Person, 'name' | 'avatar'> };

export function WriterLine({ person }: WriterLineProps) {
  const { colors } = useTheme();
  // The header role lets people who use a screen reader jump from one name to the next.
  return (
    <View style={styles.line}>
      <PersonAvatar name={person.name} avatar={person.avatar} size={18} />
      <Text
        accessibilityRole="header"
        aria-level={2}
        numberOfLines={1}
        style={[styles.name, { color: colors.textDim }]}
      >
        {person.name}
      </Text>
    </View>
  );
}

/**
 * `flexShrink` lets a long name give way within the 80% limit, so it's cut there.
 */
const styles = StyleSheet.create({
  line: { maxWidth: '80%', flexDirection: 'row', alignItems: 'center', gap: 6, marginBottom: 4 },
  name: { flexShrink: 1, fontSize: 12, lineHeight: 16, fontWeight: '600' },
});
