import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { CardStep } from '../steps/rows/toolPresentation';
import { CardFrame } from './CardFrame';
import { cardStyles } from './cardStyles';

/** Estimated heights. A question in a saved reply is usually answered, and an answered question takes one line. */
const HEIGHTS: Readonly<Record<CardStep, number>> = { ask_user_question: 36, show_card: 220 };
const SPINNER_AFTER_MS = 400;

/**
 * Stands for a card whose contents the server has left out of a saved reply, while they are loading or if they
 * can't be loaded.
 */
export function LeftOutCard({ card, loading }: { card: CardStep; loading: boolean }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <CardFrame accessibilityLabel={loading ? t('common.loading') : undefined}>
      <View style={[styles.content, { minHeight: HEIGHTS[card] }]}>
        {loading ? (
          <LateSpinner after={SPINNER_AFTER_MS} />
        ) : (
          <Text style={cardStyles(colors).line}>{t('chat.toolDetailsNotSaved')}</Text>
        )}
      </View>
    </CardFrame>
  );
}

const styles = StyleSheet.create({
  content: {
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.md,
    paddingVertical: space.sm,
  },
});
