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
import { type AskFormState, answersOf, optionChosen, pickOption } from './askDrafts';
import { type AskItem, type AskQuestion, askItems } from './askRecords';
import { useAskForm } from './useAskForm';

type AskQuestionFormProps = {
  ask: AskQuestion;
  /** Draws no frame, for use in a sheet. */
  bare?: boolean;
  saved?: AskFormState;
  onKeep: (state: AskFormState) => void;
  /** The form ignores the result: the caller reports failures and unmounts the form. */
  onSend: (answer: AskAnswer) => Promise<unknown>;
};

export function AskQuestionForm({ ask, bare = false, saved, onKeep, onSend }: AskQuestionFormProps) {
  const { t, i18n } = useTranslation();
  const look = cardStyles(useTheme().colors);
  const items = useMemo(() => askItems(ask), [ask]);
  const form = useAskForm(items, {
    saved,
    onKeep,
    send: async (answers) => onSend(composeAskAnswer(items, answers, i18n.language.startsWith('zh'))),
  });
  const { at, last, draft, sending } = form;
  const item: AskItem = items[at] ?? ask;
  const question = plainWords(item.question);
  const counter = last > 0 ? t('chat.askCounter', { current: at + 1, total: last + 1 }) : null;
  const answered = answersOf(item, draft).length > 0;

  const announced = useRef(form.restored ? at : -1);
  const announceQuestion = useEffectEvent(() => announce([counter, question].filter(Boolean).join('. ')));
  useEffect(() => {
    if (announced.current === at) return;
    announced.current = at;
    announceQuestion();
  }, [at]);

  return (
    <CardFrame style={[styles.frame, bare && styles.bare]}>
      <View {...keepTouch} style={styles.form}>
        <View style={styles.head}>
          <Text accessibilityRole="header" aria-level={3} style={[look.title, styles.question]}>
            {question}
          </Text>
          {counter && (
            <Text accessibilityLabel={counter} style={[look.caption, styles.counter]}>
              {`${at + 1}/${last + 1}`}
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
              chosen={optionChosen(item, draft, option)}
              disabled={sending}
              onPress={() => {
                form.change(pickOption(item, draft, option));
                if (!item.multiple) form.nextSoon();
              }}
            />
          ))}
          <AskOther
            key={at}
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
          {at > 0 && <PillButton quiet label={t('chat.askBack')} disabled={sending} onPress={form.back} />}
          <PillButton
            primary={answered}
            label={t(at === last ? 'chat.askSubmit' : 'chat.askNext')}
            loading={sending}
            disabled={!answered}
            onPress={form.forward}
          />
        </View>
      </View>
    </CardFrame>
  );
}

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
