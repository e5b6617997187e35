import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { Section } from './SkillFacts';

const MAX_COLLAPSED_LINES = 4;
const LINE_HEIGHT = 24;

export function About({ text }: { text: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [lineCount, setLineCount] = useState(0);
  const [isExpanded, setExpanded] = useState(false);
  if (!text) return null;
  const body = [styles.about, { color: colors.text }];
  return (
    <Section title={t('skills.intro')}>
      <Text numberOfLines={isExpanded ? undefined : MAX_COLLAPSED_LINES} style={body}>
        {text}
      </Text>
      {/* An invisible copy of the whole text, to measure whether some lines are hidden. */}
      <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.measure}>
        <Text
          style={body}
          onLayout={({ nativeEvent }) => setLineCount(Math.round(nativeEvent.layout.height / LINE_HEIGHT))}
        >
          {text}
        </Text>
      </View>
      {lineCount > MAX_COLLAPSED_LINES && (
        <Touchable onPress={() => setExpanded((open) => !open)} hitSlop={8} style={styles.more}>
          <Text style={[styles.link, { color: colors.selected }]}>
            {t(isExpanded ? 'skills.showLess' : 'skills.showMore')}
          </Text>
        </Touchable>
      )}
    </Section>
  );
}

const styles = StyleSheet.create({
  about: { fontSize: 16, lineHeight: LINE_HEIGHT },
  // Height 0, because a long copy would add empty space to the page.
  measure: { position: 'absolute', left: 0, right: 0, top: 0, height: 0, overflow: 'hidden' },
  more: { alignSelf: 'flex-start', minHeight: 36, justifyContent: 'center' },
  link: { fontSize: 14, lineHeight: 20 },
});
