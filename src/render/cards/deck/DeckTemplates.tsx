import { StyleSheet, View } from 'react-native';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { SidewaysScroll } from '@/ui/controls/SidewaysScroll';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { cardStyles } from '../cardStyles';
import { type PresentationTemplate, templateColor } from './deckRecords';

const NAMES: ReadonlyMap<string, TextKey> = new Map([
  ['minimal', 'markdown.tpl_minimal'],
  ['corporate', 'markdown.tpl_corporate'],
  ['keynote', 'markdown.tpl_keynote'],
  ['editorial', 'markdown.tpl_editorial'],
  ['geometric', 'markdown.tpl_geometric'],
  ['noir', 'markdown.tpl_noir'],
]);

type DeckTemplatesProps = {
  templates: readonly PresentationTemplate[];
  current: string;
  busy: boolean;
  onChoose: (key: string) => void;
};

export function DeckTemplates({ templates, current, busy, onChoose }: DeckTemplatesProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const look = cardStyles(colors);
  return (
    <View style={styles.section}>
      <Text style={[look.caption, styles.heading]}>{t('markdown.deckTemplate')}</Text>
      <SidewaysScroll
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.row}
      >
        {templates.map(({ key, label, bg, title_color, accent }) => {
          const nameKey = NAMES.get(key);
          const isCurrent = key === current;
          return (
            <Touchable
              key={key}
              accessibilityRole="radio"
              accessibilityState={{ checked: isCurrent, disabled: busy }}
              disabled={busy}
              onPress={() => onChoose(key)}
              style={styles.choice}
            >
              <View
                style={[
                  styles.swatch,
                  { backgroundColor: templateColor(bg, '888'), borderColor: colors.borderHi },
                  isCurrent && { borderColor: colors.accent, borderWidth: 2 },
                ]}
              >
                <View style={[styles.title, { backgroundColor: templateColor(title_color, 'fff') }]} />
                <View style={[styles.accent, { backgroundColor: templateColor(accent, 'ccc') }]} />
              </View>
              <Text
                numberOfLines={1}
                style={[look.caption, styles.name, isCurrent && { color: colors.accent }]}
              >
                {nameKey ? t(nameKey) : label || key}
              </Text>
            </Touchable>
          );
        })}
      </SidewaysScroll>
    </View>
  );
}

/** As high as the templates, so that the card doesn't grow once they have loaded. */
export function DeckTemplatesPlaceholder() {
  const { colors } = useTheme();
  const look = cardStyles(colors);
  const swatch = { backgroundColor: colors.surfaceAlt, borderColor: 'transparent' };
  return (
    <View aria-hidden style={styles.section}>
      <Text style={look.caption}> </Text>
      <View style={[styles.row, styles.awaited]}>
        {[0, 1, 2].map((index) => (
          <View key={index} style={styles.choice}>
            <View style={[styles.swatch, swatch]} />
            <Text style={look.caption}> </Text>
          </View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { paddingVertical: space.md, gap: space.sm },
  heading: { paddingHorizontal: space.md },
  row: { paddingHorizontal: space.md, gap: space.md },
  awaited: { flexDirection: 'row' },
  choice: { alignItems: 'center', gap: space.xs },
  swatch: { width: 60, height: 36, padding: 7, borderRadius: 6, borderWidth: 1, gap: 5 },
  title: { width: '72%', height: 4, borderRadius: 2 },
  accent: { width: '44%', height: 3, borderRadius: 2 },
  name: { maxWidth: 90 },
});
