import { StyleSheet, View } from 'react-native';
import { inTwoLines, type Named } from '@/api/records/people';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type WriterLineProps = { person: Named & { readonly avatar?: string | null } };

/** Who wrote a message, above it. */
export function WriterLine({ person }: WriterLineProps) {
  const { colors } = useTheme();
  const { name, userName } = inTwoLines(person);
  return (
    <View style={styles.line}>
      <PersonAvatar name={name} avatar={person.avatar} size={18} />
      <Text
        accessibilityRole="header"
        aria-level={2}
        numberOfLines={1}
        style={[styles.name, { color: colors.textDim }]}
      >
        {name}
      </Text>
      <Text numberOfLines={1} style={[styles.userName, { color: colors.textDim }]}>
        {userName}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { maxWidth: '80%', flexDirection: 'row', alignItems: 'center', gap: 6, marginBottom: 4 },
  name: { flexShrink: 1, fontSize: 12, lineHeight: 16, fontWeight: '600' },
  // Never pushed out by a long name.
  userName: { flexShrink: 0, maxWidth: '60%', fontSize: 12, lineHeight: 16 },
});
