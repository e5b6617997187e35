/*
 * Leads the user through one or more questions, one at a time, and sends all answers as one text.
 * `useAskForm` holds the position, the drafts and the sending state; this component draws the
 * current question and turns presses into calls on it. A press produces a new draft, the hook
 * takes it, and the changed draft decides which options are marked and whether the user may go on.
 * Answers are composed into text only when they are sent.
 */
import { useEffect, useEffectEvent, useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { announce } from '@/platform/screen/announce';
import { plainWords } from '@/render/plain-text/plainWords';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { keepTouch } from '@/ui/controls/keepTouch';
import { PillButton } from '@/ui/controls/PillButton';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CardFrame } from '../CardFrame';
import { cardStyles } from '../cardStyles';
import { AskOption } from './AskOption';
import { AskOther } from './AskOther';
import { type AskAnswer, composeAskAnswer } from './askAnswers';
import { type AskFormState, answersOf, isOptionChosen, pickOption } from './askDrafts';
import { type AskItem, type AskQuestion, askItems } from './askRecords';
import { useAskForm } from './useAskForm';

type AskQuestionFormProps = {
  ask: AskQuestion;
  /** Draws no frame, for use in a sheet. */
  frameless?: boolean;
  saved?: AskFormState;
  onDraftChange: (state: AskFormState) => void;
  /** The form ignores the result: the caller reports failures and unmounts the form. */
  onSend: (answer: AskAnswer) => Promise<unknown>;
};

export function AskQuestionForm({
  ask,
  frameless = false,
  saved,
  onDraftChange,
  onSend,
}: AskQuestionFormProps) {
  const { t, i18n } = useTranslation();
  const look = cardStyles(useTheme().colors);
  // Keeps the same array while `ask` is the same object, so `useAskForm` does not get a new list
  // on each render.
  const items = useMemo(() => askItems(ask), [ask]);
  const form = useAskForm(items, {
    saved,
    onDraftChange,
    // As the function is async, an error thrown while composing the answer also becomes a rejected
    // promise, like a failure of `onSend`.
    send: async (answers) => onSend(composeAskAnswer(items, answers, i18n.language.startsWith('zh'))),
  });
  const { currentIndex, lastIndex, draft, sending } = form;
  // `ask` has the fields of an item itself, so it can stand in if there is no item at this index.
  const item: AskItem = items[currentIndex] ?? ask;
  const question = plainWords(item.question);
  // Null for a single question, which hides the counter and leaves it out of the announcement. For
  // the first of two questions, the visible text is "1/2".
  const counter =
    lastIndex > 0 ? t('chat.askCounter', { current: currentIndex + 1, total: lastIndex + 1 }) : null;
  const answered = answersOf(item, draft).length > 0;

  // Screen readers hear each question once; a restored one was read before.
  const lastAnnounced = useRef(form.restored ? currentIndex : -1);
  // An effect event reads the latest counter and question without being a dependency, so a change
  // of language does not repeat the announcement.
  const announceQuestion = useEffectEvent(() => announce([counter, question].filter(Boolean).join('. ')));
  useEffect(() => {
    if (lastAnnounced.current === currentIndex) return;
    lastAnnounced.current = currentIndex;
    announceQuestion();
  }, [currentIndex]);

  return (
    <CardFrame style={[styles.frame, frameless && styles.bare]}>
      <View {...keepTouch} style={styles.form}>
        <View style={styles.head}>
          <Text accessibilityRole="header" aria-level={3} style={[look.title, styles.question]}>
            {question}
          </Text>
          {counter && (
            <Text accessibilityLabel={counter} style={[look.caption, styles.counter]}>
              {`${currentIndex + 1}/${lastIndex + 1}`}
            </Text>
          )}
        </View>
        <View
          {...arrowKeys}
          accessibilityRole={item.multiple ? undefined : 'radiogroup'}
          style={styles.options}
        >
          {Object.entries(item.options).map(([key, option]) => (
            <AskOption
              key={key}
              option={option}
              multiple={item.multiple}
              checked={isOptionChosen(item, draft, option)}
              disabled={sending}
              onPress={() => {
                // The draft is changed before the move is scheduled, so the choice belongs to the
                // current question. Multiple choice does not move on by itself, as more options
                // may follow.
                form.change(pickOption(item, draft, option));
                if (!item.multiple) form.goToNextSoon();
              }}
            />
          ))}
          <AskOther
            key={currentIndex}
            item={item}
            draft={draft}
            open={form.otherOpen}
            disabled={sending}
            onOpen={form.openOther}
            onChange={form.change}
            onFocus={form.focusOther}
            onBlur={form.blurOther}
          />
        </View>
        <View style={styles.footer}>
          <PillButton quiet label={t('chat.askSkip')} disabled={sending} onPress={form.skip} />
          <View style={styles.spacer} />
          {currentIndex > 0 && (
            <PillButton quiet label={t('chat.askBack')} disabled={sending} onPress={form.back} />
          )}
          <PillButton
            primary={answered}
            label={t(currentIndex === lastIndex ? 'chat.askSubmit' : 'chat.askNext')}
            loading={sending}
            disabled={!answered}
            onPress={form.forward}
          />
        </View>
      </View>
    </CardFrame>
  );
}

/**
 * `bare` follows `frame` in the style list and so removes its margin, border and background.
 * Tabular digits keep the counter's width steady from one question to the next.
 */
const styles = StyleSheet.create({
  frame: { marginVertical: space.xs },
  bare: { marginVertical: 0, borderWidth: 0, backgroundColor: 'transparent' },
  form: { padding: space.md, gap: space.md },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: space.md },
  question: { flex: 1 },
  counter: { marginTop: 3, fontVariant: ['tabular-nums'] },
  options: { gap: space.sm },
  footer: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  spacer: { flex: 1 },
});
