/*
 * Shows a question from the chat as a small chip that unfolds to the questions and their answers.
 * The chip tells whether the answer is still awaited, and a press on it toggles the list below.
 * When open, the stored answer text is parsed back into one answer for each question, and each is
 * turned into a readable line. Whether the row is open is held either by the parent or by the row
 * itself.
 */
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { plainWords } from '@/render/plain-text/plainWords';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { cardStyles } from '../cardStyles';
import { type AskAnswer, isAskSkip, isComposedAskAnswer, parseAskAnswers } from './askAnswers';
import { type AskItem, type AskQuestion, askItems } from './askRecords';

type AskAnsweredRowProps = {
  ask: AskQuestion;
  /** Null while the question waits for an answer. */
  answer: AskAnswer | null;
  expanded?: boolean;
  onExpandedChange?: (expanded: boolean) => void;
};

/**
 * Joins the question texts into one string, so that the memo check below can compare them by
 * value.
 */
const questionsOf = (ask: AskQuestion) =>
  askItems(ask)
    .map(({ question }) => question)
    .join('\n');

export const AskAnsweredRow = memo(
  function AskAnsweredRow({ ask, answer, expanded, onExpandedChange }: AskAnsweredRowProps) {
    const { t } = useTranslation();
    const { colors } = useTheme();
    const [isOpenByTap, setOpenByTap] = useState(false);
    // `expanded` from the parent wins over the row's own state, even when it is false. The own
    // state counts only while `expanded` is undefined.
    const open = expanded ?? isOpenByTap;
    // With `onExpandedChange` the row's own state is not touched, so a parent that passes the
    // callback must also pass the new value back through `expanded`.
    const toggle = () => (onExpandedChange ?? setOpenByTap)(!open);
    const look = cardStyles(colors);
    const title = t('chat.askTool');
    const state = t(answer === null ? 'chat.askPending' : 'chat.askCollected');
    return (
      <View style={styles.all}>
        <Touchable
          accessibilityState={{ expanded: open }}
          hitSlop={{ top: 4, bottom: 4 }}
          onPress={toggle}
          style={[styles.chip, { backgroundColor: colors.surface, borderColor: colors.border }]}
        >
          <Ionicons name="help-circle-outline" size={18} color={colors.textDim} />
          <Text style={look.line}>{title}</Text>
          <View style={[styles.divider, { backgroundColor: colors.borderHi }]} />
          <Text style={look.line}>{state}</Text>
          <Ionicons name={open ? 'chevron-up' : 'chevron-down'} size={14} color={colors.textDim} />
        </Touchable>
        {open && <Answers items={askItems(ask)} answer={answer} />}
      </View>
    );
  },
  (last, next) =>
    last.answer === next.answer &&
    last.expanded === next.expanded &&
    last.onExpandedChange === next.onExpandedChange &&
    last.ask.id === next.ask.id &&
    questionsOf(last.ask) === questionsOf(next.ask),
);

/**
 * Pairs items and parsed answers by position, so `parseAskAnswers` has to be given the same
 * `items` in the same order.
 */
function Answers({ items, answer }: { items: readonly AskItem[]; answer: AskAnswer | null }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const look = cardStyles(colors);
  const answers = answer === null ? [] : parseAskAnswers(items, answer);

  // The order of the checks matters. A null `answer` means that nothing was sent yet, so the
  // options are listed, as in "A / B / C". A null `itemAnswer` means that an answer was sent but
  // has no part for this question. Skips are tested next, so that they appear in the current
  // language.
  const lineOf = (item: AskItem, itemAnswer: string | null) => {
    if (answer === null) return item.options.map(plainWords).join(' / ');
    if (itemAnswer === null) return t('chat.askNoAnswer');
    if (isAskSkip(itemAnswer)) return t('chat.askSkipped');
    // Removes markdown from the assistant's options, but not from an answer that the user typed.
    return isComposedAskAnswer([item], itemAnswer) ? plainWords(itemAnswer) : itemAnswer;
  };
  return (
    <View style={[styles.answers, { borderColor: colors.border }]}>
      {items.map((item, index) => {
        // A question beyond the end of the parsed list gives undefined, which becomes null and is
        // shown as not answered.
        const itemAnswer = answers[index] ?? null;
        return (
          <View key={item.question} style={styles.answer}>
            <Text selectable style={[look.value, styles.question]}>
              {plainWords(item.question)}
            </Text>
            <Text selectable style={look.line}>
              {lineOf(item, itemAnswer)}
            </Text>
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  all: { gap: space.sm, alignItems: 'flex-start' },
  chip: {
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: space.md,
    borderRadius: radius.pill,
    borderWidth: StyleSheet.hairlineWidth,
    overflow: 'hidden',
  },
  divider: { width: 1, height: 12 },
  answers: {
    alignSelf: 'stretch',
    marginLeft: space.sm,
    paddingLeft: space.md,
    borderLeftWidth: 2,
    gap: space.md,
  },
  answer: { gap: 2 },
  question: { fontWeight: '500' },
});
