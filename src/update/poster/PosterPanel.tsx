import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { PressArea } from '@/ui/controls/PressArea';
import { isTabletWindow } from '@/ui/layout/windowSizes';
import { SheetHeading } from '@/ui/sheets/SheetHeading';
import { Text } from '@/ui/text/Text';
import { type PosterAction, PosterButton } from '../buttons/PosterButton';
import { ProgressRow } from './ProgressRow';

const MAX_COLUMN_WIDTH = 520;
const MAX_FONT_SCALE = { title: 1.4, text: 1.6 };

export type PosterPanelProps = {
  /** "download" shows a percentage, "install" an animation without one; the others have no progress bar. */
  mode: 'download' | 'install' | 'required' | 'store';
  title: string;
  caption?: string;
  body?: string;
  notes?: readonly string[];
  primary?: PosterAction;
  secondary?: PosterAction;
  link?: PosterAction;
  footnote?: string;
  /** Returns a number from 0 to 1, or anything else if the progress is unknown. */
  readProgress?: () => unknown;
  complete?: boolean;
};

export function PosterPanel(props: PosterPanelProps) {
  const { mode, title, caption, body, notes = [], primary, secondary, link, footnote } = props;
  const { readProgress, complete } = props;
  const { t } = useTranslation();
  const { width, height } = useWindowDimensions();
  const { top, left, right, bottom } = useSafeAreaInsets();
  const isTablet = isTabletWindow(width, height);
  const isDownload = mode === 'download';
  return (
    <ScrollView
      bounces={false}
      overScrollMode="never"
      showsVerticalScrollIndicator={false}
      style={{ maxHeight: Math.max(160, height - top - 12) }}
      contentContainerStyle={{
        paddingHorizontal: Math.max(left, right, 24),
        paddingBottom: Math.max(bottom, 16) + 18,
      }}
    >
      <View style={[styles.column, isTablet && styles.tabletColumn]}>
        <SheetHeading
          aria-level={1}
          maxFontSizeMultiplier={MAX_FONT_SCALE.title}
          style={[styles.title, isTablet && styles.largeTitle]}
        >
          {title}
        </SheetHeading>
        {(isDownload || mode === 'install') && (
          <ProgressRow
            label={t('updateScreen.progress')}
            read={isDownload ? readProgress : undefined}
            complete={isDownload && complete}
          />
        )}
        {caption && (
          <Text maxFontSizeMultiplier={MAX_FONT_SCALE.text} numberOfLines={2} style={styles.caption}>
            {caption}
          </Text>
        )}
        {body && (
          <Text maxFontSizeMultiplier={MAX_FONT_SCALE.text} style={styles.body}>
            {body}
          </Text>
        )}
        {notes.length > 0 && (
          <ScrollView nestedScrollEnabled style={{ maxHeight: Math.max(96, 0.22 * height) }}>
            <Notes lines={notes} />
          </ScrollView>
        )}
        {(primary || secondary) && (
          <View style={styles.buttons}>
            {primary && <PosterButton action={primary} />}
            {secondary && <PosterButton action={secondary} quiet />}
          </View>
        )}
        {link && (
          <PressArea
            accessibilityRole="button"
            disabled={!link.onPress}
            onPress={link.onPress}
            style={({ pressed }) => [styles.link, pressed && styles.pressed]}
          >
            <Text maxFontSizeMultiplier={MAX_FONT_SCALE.text} style={styles.linkText}>
              {link.label}
            </Text>
          </PressArea>
        )}
        {footnote && (
          <Text maxFontSizeMultiplier={MAX_FONT_SCALE.text} style={styles.footnote}>
            {footnote}
          </Text>
        )}
      </View>
    </ScrollView>
  );
}

const Notes = ({ lines }: { lines: readonly string[] }) => (
  <View role="list" style={styles.notes}>
    {lines.map((line) => (
      <View key={line} role="listitem" style={styles.note}>
        <Text aria-hidden maxFontSizeMultiplier={MAX_FONT_SCALE.text} style={styles.body}>
          •
        </Text>
        <Text maxFontSizeMultiplier={MAX_FONT_SCALE.text} style={[styles.body, styles.noteText]}>
          {line}
        </Text>
      </View>
    ))}
  </View>
);

const DIM = 'rgba(255,255,255,0.72)';

const styles = StyleSheet.create({
  column: { alignSelf: 'center', width: '100%', gap: 14 },
  tabletColumn: { maxWidth: MAX_COLUMN_WIDTH },
  title: { color: '#fff', fontSize: 24, lineHeight: 31, fontWeight: '700' },
  largeTitle: { fontSize: 28, lineHeight: 36 },
  caption: { color: DIM, fontSize: 14, lineHeight: 20 },
  body: { color: 'rgba(255,255,255,0.86)', fontSize: 15, lineHeight: 22 },
  notes: { gap: 6 },
  note: { flexDirection: 'row', gap: 8 },
  noteText: { flex: 1 },
  buttons: { gap: 10, marginTop: 4 },
  link: { alignSelf: 'center', minHeight: 44, justifyContent: 'center', paddingHorizontal: 12 },
  linkText: { color: '#fff', fontSize: 15, lineHeight: 20, fontWeight: '600' },
  footnote: { color: DIM, fontSize: 13, lineHeight: 18, textAlign: 'center' },
  pressed: { opacity: 0.75 },
});
