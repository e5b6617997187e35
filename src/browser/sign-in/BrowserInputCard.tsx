/*
 * Builds a form from the fields a page asks for and sends their values back as one answer. What
 * the user types is kept by `useTypedTexts` and laid over the values the page already had; that
 * combined value is what the fields show, what is checked and what is sent. The button and the
 * Enter key of the last field lead to the same `submit`, which first makes sure that the card's
 * beginning was seen.
 */
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BrowserLoginField, BrowserLoginRequest } from '@/api/records/browserRequest';
import { useTranslation } from '@/i18n/translation';
import { byLookAlikes } from '@/lib/lookAlikeLetters';
import { AgreedText } from '@/render/AgreedText';
import { AssistantWords } from '@/render/AssistantWords';
import { cardStyles } from '@/render/cards/cardStyles';
import { undisguised } from '@/render/links/disguisedSites';
import { formStyles } from '@/ui/forms/formStyles';
import { Text, type TextInputHandle } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { asPageTakes, canFill, isChoice, isLong, nameOfSite, typingOf } from './browserRequests';
import { CardField } from './CardField';
import { AnswerButtons, PageButtonLine, RequestCard } from './requestCardKit';
import { SelectField } from './SelectField';
import { useBeginning } from './useBeginning';
import { type OnAnswered, useCardAnswer } from './useCardAnswer';
import { usePageButton } from './usePageButton';
import { useTypedTexts } from './useTypedTexts';

/**
 * A secret field starts empty even if the page sent a value, so '1234' in a secret PIN has to be
 * typed anew.
 */
const valueAtFirst = ({ secret, value }: BrowserLoginField) => (secret ? '' : (value ?? ''));

/** Pages don't hide the numbers of cards. */
const isPrivate = ({ secret, masked, autocomplete }: BrowserLoginField) =>
  Boolean(secret || masked || autocomplete?.startsWith('cc-'));

type BrowserInputCardProps = { card: BrowserLoginRequest; onAnswered: OnAnswered };

/** A field can't mark letters that pass for others: what it holds stands once more below it. */
function LookAlikes({ children }: { children: string }) {
  const { line } = cardStyles(useTheme().colors);
  const passes =
    byLookAlikes(children).length > 1 ||
    (children.includes('I') && undisguised(children, 'words') !== children);
  return passes && <AgreedText style={line}>{children}</AgreedText>;
}

/** The fields of a page that only the user can fill in. */
export function BrowserInputCard({ card, onAnswered }: BrowserInputCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Keyed by field id, so that the Enter key can find the next input. Choices put nothing in here.
  const inputs = useRef(new Map<string, TextInputHandle | null>());
  const fields = card.fields ?? [];
  // A secret card makes all its fields secret for the keeping of typed texts. What is converted or
  // repeated below a field depends on `isPrivate` alone.
  const isSecret = (field: BrowserLoginField) => card.secret === true || isPrivate(field);
  const { typedIn, type, forgetSecrets } = useTypedTexts(card, isSecret);
  const answer = useCardAnswer(card, onAnswered, forgetSecrets);
  const isBusy = answer.busy !== null;

  // `??` and not `||`: a field that the user has emptied stays empty and doesn't fall back to the
  // page's value.
  const valueIn = (field: BrowserLoginField) => typedIn(field) ?? valueAtFirst(field);
  // Private values go out exactly as they stand; a date typed as 3.4.1974 goes out as 1974-04-03.
  const sentIn = (field: BrowserLoginField) =>
    isPrivate(field) ? valueIn(field) : asPageTakes(field, valueIn(field));
  // For a choice, the label is what the user reads: value '1' with the label 'Joint' gives
  // 'Joint'. A value outside the options stands for itself.
  const shownIn = (field: BrowserLoginField) => {
    const value = valueIn(field);
    return field.options?.find((option) => option.value === value)?.label || value;
  };
  const canSubmit = canFill(fields, valueIn);
  const { mark, showFirst } = useBeginning();
  const submit = () => {
    // As long as `showFirst` is there, a press only brings the beginning into view and sends
    // nothing. The button is then enabled even with required fields empty.
    if (showFirst) return showFirst();
    if (!canSubmit || isBusy) return;
    // Untouched fields are sent too, with the page's value or ''.
    answer.submit({ values: Object.fromEntries(fields.map((field) => [field.id, sentIn(field)])) });
  };
  const pageButton = usePageButton(submit);
  const words = card.hint?.trim();
  return (
    <RequestCard
      ref={mark}
      card={card}
      title={t('browserInput.title', { host: nameOfSite(card) })}
      error={answer.error}
      note={t(card.secret ? 'browserInput.noteSecret' : 'browserInput.note')}
      actions={
        <AnswerButtons
          answer={answer}
          submitLabel={t(showFirst ? 'common.readOn' : 'browserInput.submit')}
          canSubmit={canSubmit || showFirst !== null}
          onSubmit={submit}
          manualLabel={t('browserInput.manual')}
          skipLabel={t('browserLogin.skip')}
          isTyped={fields.some((field) => !isSecret(field) && typedIn(field) !== undefined)}
        />
      }
    >
      {/* As a heading, they would make the page's question one of ours. */}
      {words && <AssistantWords>{words}</AssistantWords>}
      {fields.map((field, place) => {
        const { id } = field;
        const label = field.label || field.placeholder || t('browserInput.field', { n: place + 1 });
        // One line of the page stays one, though a long text takes several here.
        const isOneLine = !field.multiline || field.masked;
        const next = fields[place + 1];
        // The page may have chosen below: the keyboard leaves, and all of that is seen before the form goes out.
        const isAboveChoice = next !== undefined && isChoice(next);
        // Before a choice this focuses nothing, as `inputs` has no entry for it; after the last
        // field it turns to the page's button.
        const goOn = () => (next ? inputs.current.get(next.id)?.focus() : pageButton.enter());
        const change = (value: string) => {
          // A line break that leaves the text otherwise the same was the Enter key: 'Anna\n' over
          // 'Anna' goes on to the next field. Pasted text with breaks differs from what was there
          // and is stored without them.
          const text = isOneLine ? value.replaceAll('\n', '') : value;
          // The Enter key of browsers, where a line takes several.
          if (text !== value && text === valueIn(field)) goOn();
          else type(field, text);
        };
        return (
          <View key={id} onFocus={pageButton.look} style={styles.field}>
            <Text style={formStyles(colors).caption}>{label}</Text>
            {isChoice(field) ? (
              <SelectField {...{ field, label }} value={valueIn(field)} onChange={change} disabled={isBusy} />
            ) : (
              <CardField
                {...typingOf(field)}
                ref={(input) => void inputs.current.set(id, input)}
                label={label}
                value={valueIn(field)}
                onChangeText={change}
                editable={!isBusy}
                multiline={isLong(field)}
                {...(isOneLine && {
                  returnKeyType: isAboveChoice ? 'done' : next ? 'next' : 'go',
                  submitBehavior: isAboveChoice ? 'blurAndSubmit' : 'submit',
                  onSubmitEditing: goOn,
                })}
              />
            )}
            {!isPrivate(field) && <LookAlikes>{shownIn(field)}</LookAlikes>}
          </View>
        );
      })}
      <PageButtonLine ref={pageButton.line} label={card.submit_label} />
    </RequestCard>
  );
}

const styles = StyleSheet.create({ field: { gap: 6 } });
