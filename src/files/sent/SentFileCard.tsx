/*
 * Shows a sent file as a card: a coloured badge with a glyph, a title and, if there is one, a
 * second line. The extension is read from the name once and then picks the colour, the glyph, the
 * title and the type in the second line. The card keeps no state, so the caller says when it is
 * busy and what a press does.
 */
import { StyleSheet, View } from 'react-native';
import { fileExtOf, fileKindGlyph, fileTitle } from '@/files/cards/fileCardNames';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { perPalette } from '@/ui/theme/themeStyles';
import { fileBadgeColor, sentFileSubtitle } from './sentFiles';

type SentFileCardProps = {
  name: string;
  /**
   * Missing, null and 0 all leave the size out of the second line.
   */
  size?: number | null;
  /** Replaces the type and size. */
  note?: string;
  /**
   * Adds a spinner at the end of the row and tells screen readers, but presses still work.
   */
  busy?: boolean;
  onPress?: () => void;
  onLongPress?: () => void;
};

export function SentFileCard({ name, size, note, busy = false, onPress, onLongPress }: SentFileCardProps) {
  const { colors } = useTheme();
  const styles = stylesOf(colors);
  const ext = fileExtOf(name);
  const title = fileTitle(name, ext);
  // With || an empty note counts as no note. For "docx" and 2048 bytes the line is then "DOCX · 2
  // KB"; with neither extension nor size it is "" and isn't drawn.
  const subtitle = note || sentFileSubtitle(ext, size);
  return (
    <Touchable
      accessibilityRole={onPress ? 'button' : 'none'}
      accessibilityState={{ busy }}
      disabled={!onPress && !onLongPress}
      onPress={onPress}
      onLongPress={onLongPress}
      delayLongPress={400}
      style={styles.card}
    >
      <View style={[styles.badge, { backgroundColor: fileBadgeColor(ext) }]}>
        <Ionicons name={fileKindGlyph(ext)} size={20} color="#fff" />
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} ellipsizeMode="middle" style={styles.title}>
          {title}
        </Text>
        {subtitle !== '' && (
          <Text numberOfLines={1} style={styles.subtitle}>
            {subtitle}
          </Text>
        )}
      </View>
      {busy && <Spinner />}
    </Touchable>
  );
}

const stylesOf = perPalette((colors) =>
  StyleSheet.create({
    card: {
      width: 248,
      maxWidth: '100%',
      minHeight: 60,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      padding: 10,
      borderRadius: radius.lg,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      backgroundColor: colors.surface,
      overflow: 'hidden',
    },
    badge: {
      width: 40,
      height: 40,
      borderRadius: 10,
      alignItems: 'center',
      justifyContent: 'center',
    },
    texts: { flex: 1, minWidth: 0, gap: 2 },
    title: { fontSize: 15, lineHeight: 20, fontWeight: '500', color: colors.text },
    subtitle: { fontSize: 12, lineHeight: 16, color: colors.textDim },
  }),
);
