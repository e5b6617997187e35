/*
 * Shows the fields of a web form in the cloud browser and sends their values back together, keyed
 * by field id. Each field's text is what the user typed or else the value that came with the card,
 * and the check for completeness, the inputs and the submitted answer all read it through the same
 * function. Typed texts are held by useTypedTexts, which is told which fields are secret, and
 * useCardAnswer gets the callback that forgets those.
 */
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BrowserLoginField, BrowserLoginRequest } from '@/api/records/browserRequest';
import { useTranslation } from '@/i18n/translation';
import { exactText } from '@/render/ExactText';
import { formStyles } from '@/ui/forms/formStyles';
import { Text, type TextInputHandle } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { BrowserFormField } from './BrowserFormField';
import {
  browserButtonLabel,
  isChoice,
  isComplete,
  isLong,
  nameOfSite,
  textInputProps,
} from './browserRequests';
import { AnswerButtons, RequestCard } from './RequestCard';
import { SelectField } from './SelectField';
import { type OnAnswered, useCardAnswer } from './useCardAnswer';
import { useTypedTexts } from './useTypedTexts';

/**
 * A secret field starts empty even if the card brings a value, so the user has to type it. A field
 * that is only masked still starts with its value.
 */
const initialValue = ({ secret, value }: BrowserLoginField) => (secret ? '' : (value ?? ''));

type BrowserInputCardProps = { card: BrowserLoginRequest; onAnswered: OnAnswered };

export function BrowserInputCard({ card, onAnswered }: BrowserInputCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Holds the text inputs by field id, so that the keyboard's next key can focus another one.
  // React sets an entry to null when its input unmounts, hence the optional call on focusing.
  const inputs = useRef(new Map<string, TextInputHandle | null>());
  const fields = card.fields ?? [];
  // Card numbers are visible while typing but, like passwords, never stored on the device.
  const isSecret = ({ secret, masked, autocomplete }: BrowserLoginField) =>
    Boolean(card.secret || secret || masked || autocomplete?.startsWith('cc-'));
  const { typedText, setTypedText, forgetSecrets } = useTypedTexts(card, isSecret);
  const answer = useCardAnswer(card, onAnswered, forgetSecrets);
  const isBusy = answer.busy !== null;

  // With `??`, an empty typed text still counts: if the user clears a preset "Lisbon", it doesn't
  // come back.
  const fieldText = (field: BrowserLoginField) => typedText(field) ?? initialValue(field);
  const canSubmit = isComplete(fields, fieldText);
  const submit = () => {
    if (!canSubmit || isBusy) return;
    // Untouched fields are sent too. With a preset city "Lisbon", a typed PIN "99" and an empty
    // note, the values are city "Lisbon", pin "99" and note "".
    answer.submit({ values: Object.fromEntries(fields.map((field) => [field.id, fieldText(field)])) });
  };
  return (
    <RequestCard
      card={card}
      title={exactText(card.hint ?? '') || t('browserInput.title', { host: nameOfSite(card) })}
      error={answer.error}
      note={t(card.secret ? 'browserInput.noteSecret' : 'browserInput.note')}
      actions={
        <AnswerButtons
          answer={answer}
          submitLabel={browserButtonLabel(card.submit_label) || t('browserInput.submit')}
          canSubmit={canSubmit}
          onSubmit={submit}
          manualLabel={t('browserInput.manual')}
          skipLabel={t('browserLogin.skip')}
          hasTypedText={fields.some((field) => !isSecret(field) && typedText(field) !== undefined)}
        />
      }
    >
      {fields.map((field, index) => {
        // The number is the position among all fields, so a third field with neither label nor
        // placeholder gets n = 3.
        const label = field.label || field.placeholder || t('browserInput.field', { n: index + 1 });
        // Choices have no text input to focus, so they are passed over: in text, choice, text, the
        // first field leads to the third.
        const next = fields.slice(index + 1).find((other) => !isChoice(other));
        const commonProps = { label, value: fieldText(field) };
        return (
          <View key={field.id} style={styles.field}>
            <Text style={formStyles(colors).caption}>{label}</Text>
            {isChoice(field) ? (
              <SelectField
                {...commonProps}
                field={field}
                onChange={(value) => setTypedText(field, value)}
                disabled={isBusy}
              />
            ) : (
              <BrowserFormField
                {...textInputProps(field)}
                {...commonProps}
                ref={(input) => void inputs.current.set(field.id, input)}
                onChangeText={(value) => setTypedText(field, value)}
                editable={!isBusy}
                multiline={isLong(field)}
                {...(!isLong(field) && {
                  returnKeyType: next ? 'next' : 'go',
                  submitBehavior: 'submit',
                  // After the last text field, the key submits. Fields for long text don't get
                  // this handler, so their return key stays free for line breaks.
                  onSubmitEditing: () => (next ? inputs.current.get(next.id)?.focus() : submit()),
                })}
              />
            )}
          </View>
        );
      })}
    </RequestCard>
  );
}

const styles = StyleSheet.create({ field: { gap: 6 } });
