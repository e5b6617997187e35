/*
 * Asks one question in a compact card and sends the answer through `onPick`. With a single choice,
 * a press sends at once; with several, presses collect options until the send button is used.
 * Until `answer` arrives, the marks come from the local `picked`; afterwards they are read from
 * the answer text, and the card accepts no more input.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { plainWords } from '@/render/plain-text/plainWords';
import { PillButton } from '@/ui/controls/PillButton';
import { Spinner } from '@/ui/controls/Spinner';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CardFrame } from '../CardFrame';
import { cardStyles } from '../cardStyles';
import { AskOption } from './AskOption';
import { type AskAnswer, askJoiner } from './askAnswers';
import type { AskQuestion } from './askRecords';

type AskQuestionCardProps = {
  ask: AskQuestion;
  answer: AskAnswer | null;
  onPick: (answer: AskAnswer) => Promise<boolean>;
  onOther: () => void;
};

/** Compact form for a single question: a press on an option sends the answer. */
export function AskQuestionCard({ ask, answer, onPick, onOther }: AskQuestionCardProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const look = cardStyles(colors);
  const [picked, setPicked] = useState<readonly string[]>([]);
  const [sending, setSending] = useState(false);
  const { options, multiple } = ask;
  // The same joiner builds the answer and splits it again, so the two uses must stay in step.
  const joiner = askJoiner(i18n.language.startsWith('zh'));
  const answers = (answer ?? '').split(joiner).map((part) => part.trim());

  // The whole text is compared first, so a single option that itself contains the joiner is still
  // found. Parts are compared only for multiple choice: "A, C" split at the comma marks A and C.
  const isChosen = (option: string) =>
    answer === null
      ? picked.includes(option)
      : answer.trim() === option || (multiple && answers.includes(option));

  // `picked` is set before the wait, so that the spinner appears on the pressed option. A rejected
  // `onPick` counts as not sent. A single choice is then cleared for a new try, while a multiple
  // choice keeps its options.
  const send = async (chosen: readonly string[]) => {
    setPicked(chosen);
    setSending(true);
    const wasSent = await onPick(chosen.join(joiner)).catch(() => false);
    if (!wasSent && !multiple) setPicked([]);
    setSending(false);
  };
  const press = (option: string) => {
    if (!multiple) return send([option]);
    // Filtering `options` keeps their order whatever the order of presses: with C picked, a press
    // on A gives A, C. An option that occurs twice is switched in both places.
    setPicked(options.filter((one) => (one === option ? !picked.includes(one) : picked.includes(one))));
  };
  // Only a single choice gets a mark at the end of the row: a spinner while no answer is there,
  // then a check mark. Multiple choice shows its state in the check boxes.
  const statusMark = (option: string) => {
    if (multiple || !isChosen(option)) return null;
    if (answer === null) return <Spinner />;
    return <Ionicons name="checkmark" size={18} color={colors.text} />;
  };

  return (
    <CardFrame>
      <View style={[look.body, styles.body]}>
        <Text selectable style={look.title}>
          {plainWords(ask.question)}
        </Text>
        {options.map((option, index) => (
          <AskOption
            // biome-ignore lint/suspicious/noArrayIndexKey: the same option may occur twice
            key={index}
            option={option}
            multiple={multiple}
            checked={isChosen(option)}
            disabled={sending || answer !== null}
            onPress={() => void press(option)}
            leading={multiple ? undefined : <Text style={look.line}>{index + 1}</Text>}
            trailing={statusMark(option)}
          />
        ))}
        {answer === null && (
          <View style={styles.footer}>
            <PillButton quiet label={t('chat.askOther')} disabled={sending} onPress={onOther} />
            {multiple && (
              <PillButton
                primary
                label={t('chat.askSend')}
                loading={sending}
                disabled={picked.length === 0}
                onPress={() => void send(picked)}
              />
            )}
          </View>
        )}
      </View>
    </CardFrame>
  );
}

const styles = StyleSheet.create({
  body: { gap: space.sm },
  footer: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
});
