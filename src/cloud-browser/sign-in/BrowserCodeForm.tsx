/*
 * Asks for the code that a web page in the cloud browser is waiting for, and sends it as `{ code
 * }`. Whatever is typed or pasted passes through one filter into local state, which the button and
 * the keyboard's go key both read through the same submit function. The sending, the busy state
 * and the error text come from useCardAnswer, while RequestCard and AnswerButtons draw what
 * surrounds the input.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { type Translate, useTranslation } from '@/i18n/translation';
import { AssistantWords } from '@/render/AssistantWords';
import { cardStyles } from '@/render/cards/cardStyles';
import { formStyles } from '@/ui/forms/formStyles';
import { LineInput } from '@/ui/forms/LineInput';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { nameOfSite } from './browserRequests';
import { AnswerButtons, RequestCard } from './RequestCard';
import { type OnAnswered, useCardAnswer } from './useCardAnswer';

/**
 * The cut comes after white space was removed, so a pasted "123 456" counts as 6 characters. A
 * maxLength on the input would count the spaces too.
 */
const MAX_CODE_LENGTH = 32;

/**
 * Null means that the card shows no mail line, which is the case for all values of `mail` except
 * 'none' and 'watching'.
 */
function mailText(t: Translate, { mail, inboxes }: BrowserLoginRequest): string | null {
  if (mail === 'none') return t('browserLogin.mailNone');
  if (mail !== 'watching') return null;
  // Empty names are dropped first, so a list of nothing but empty names reads as still looking.
  const watched = (inboxes ?? []).filter(Boolean);
  if (!watched.length) return t('browserLogin.mailLooking');
  // The count covers all watched inboxes but at most two are named: with three, the text gets
  // count 3 and two names.
  return t('browserLogin.mailWatching', { count: watched.length, inboxes: watched.slice(0, 2).join(', ') });
}

type BrowserCodeFormProps = { card: BrowserLoginRequest; onAnswered: OnAnswered };

export function BrowserCodeForm({ card, onAnswered }: BrowserCodeFormProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { line } = cardStyles(colors);
  const [code, setCode] = useState('');
  // The code lives in this component, so the hook needs a callback to empty the input.
  const answer = useCardAnswer(card, onAnswered, () => setCode(''));
  const isBusy = answer.busy !== null;
  const mail = mailText(t, card);
  const submit = () => {
    // The go key also ends up here and, unlike the button, has no disabled state, so both
    // conditions are checked again.
    if (code && !isBusy) answer.submit({ code });
  };
  return (
    <RequestCard
      card={card}
      title={t('browserLogin.codeTitle', { host: nameOfSite(card) })}
      error={answer.error}
      note={t('browserLogin.codeNote')}
      actions={
        <AnswerButtons
          answer={answer}
          submitLabel={t('browserLogin.codeSubmit')}
          canSubmit={code !== ''}
          onSubmit={submit}
          manualLabel={t('browserLogin.codeManual')}
          skipLabel={t('browserLogin.skip')}
        />
      }
    >
      {card.hint && <AssistantWords>{card.hint}</AssistantWords>}
      {mail && (
        <View style={styles.line}>
          <Ionicons name="mail-outline" size={16} color={colors.textDim} />
          <Text style={[line, styles.text]}>{mail}</Text>
        </View>
      )}
      <LineInput
        accessibilityLabel={t('browserLogin.codePlaceholder')}
        placeholder={t('browserLogin.codePlaceholder')}
        value={code}
        onChangeText={(text) => setCode(text.replace(/\s/g, '').slice(0, MAX_CODE_LENGTH))}
        editable={!isBusy}
        keyboardType={card.numeric ? 'number-pad' : 'default'}
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="one-time-code"
        returnKeyType="go"
        submitBehavior="submit"
        onSubmitEditing={submit}
        style={[formStyles(colors).box, styles.box]}
        inputStyle={[styles.input, code !== '' && styles.code]}
      />
    </RequestCard>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', gap: space.sm },
  text: { flexShrink: 1 },
  box: { minHeight: 52, paddingVertical: 0 },
  input: { textAlign: 'center' },
  code: { fontSize: 22, fontWeight: '600', letterSpacing: 4 },
});
