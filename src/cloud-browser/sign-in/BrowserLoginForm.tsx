/*
 * Asks for the login of a site and sends user name, password and the wish to remember them in one
 * answer. The user name is either given by the card and shown as plain text, typed here, or left
 * out if the page has no field for it. A typed user name goes through useTypedTexts, whereas the
 * password stays in this component's state and is emptied through the callback given to
 * useCardAnswer.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { useTranslation } from '@/i18n/translation';
import { CheckLine } from '@/ui/controls/CheckLine';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text, type TextInputHandle } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { BrowserFormField } from './BrowserFormField';
import { nameOfSite } from './browserRequests';
import { AnswerButtons, RequestCard } from './RequestCard';
import { type OnAnswered, useCardAnswer } from './useCardAnswer';
import { useTypedTexts } from './useTypedTexts';

/**
 * The user name isn't among the card's fields, so this stands in as the field under whose id
 * useTypedTexts keeps it.
 */
const USERNAME_FIELD = { id: 'username' };

type BrowserLoginFormProps = { card: BrowserLoginRequest; onAnswered: OnAnswered };

export function BrowserLoginForm({ card, onAnswered }: BrowserLoginFormProps) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const { typedText, setTypedText } = useTypedTexts(card);
  const typedUsername = typedText(USERNAME_FIELD) ?? '';
  const [password, setPassword] = useState('');
  const [remember, setRemember] = useState(true);
  const passwordField = useRef<TextInputHandle>(null);
  // Only the password is cleared here; the typed user name is left to useTypedTexts.
  const answer = useCardAnswer(card, onAnswered, () => setPassword(''));
  const isBusy = answer.busy !== null;

  // A user name of nothing but spaces counts as not given, so the input for it appears.
  const givenUsername = card.username?.trim() ?? '';
  // Only an explicit `false` means that the page has no user name field. If the property is
  // missing, the user is asked.
  const needsUsername = !givenUsername && card.username_field !== false;
  // A given " anna " is sent as "anna". If none is given and the page has no field for it, the
  // empty string is sent, and the password alone is enough to submit.
  const username = givenUsername || (needsUsername ? typedUsername.trim() : '');
  // The password is compared and sent untrimmed, because spaces can be part of it: " secret "
  // keeps both of its spaces.
  const canSubmit = password !== '' && (!needsUsername || username !== '');
  const submit = () => {
    // The password input's go key calls this without passing the button's disabled state, so an
    // incomplete form or a second press has to be stopped here.
    if (canSubmit && !isBusy) answer.submit({ username, password, remember });
  };
  return (
    <RequestCard
      card={card}
      title={t('browserLogin.title', { host: nameOfSite(card) })}
      error={answer.error}
      note={t('browserLogin.note')}
      actions={
        <AnswerButtons
          answer={answer}
          submitLabel={t('browserLogin.submit')}
          canSubmit={canSubmit}
          onSubmit={submit}
          manualLabel={t('browserLogin.manual')}
          skipLabel={t('browserLogin.skip')}
        />
      }
    >
      {givenUsername !== '' && (
        <View accessible accessibilityLabel={`${t('logins.username')}: ${givenUsername}`} style={styles.line}>
          <Ionicons name="person-outline" size={18} color={colors.textDim} />
          <Text numberOfLines={1} ellipsizeMode="middle" style={[font.body, styles.text]}>
            {givenUsername}
          </Text>
        </View>
      )}
      {needsUsername && (
        <BrowserFormField
          label={t('logins.username')}
          placeholder={t('logins.username')}
          value={typedUsername}
          onChangeText={(name) => setTypedText(USERNAME_FIELD, name)}
          editable={!isBusy}
          autoComplete="off"
          importantForAutofill="no"
          maxLength={256}
          returnKeyType="next"
          submitBehavior="submit"
          onSubmitEditing={() => passwordField.current?.focus()}
        />
      )}
      <BrowserFormField
        ref={passwordField}
        label={t('logins.password')}
        placeholder={t('logins.password')}
        value={password}
        onChangeText={setPassword}
        editable={!isBusy}
        secureTextEntry
        autoComplete="off"
        importantForAutofill="no"
        maxLength={1024}
        returnKeyType="go"
        submitBehavior="submit"
        onSubmitEditing={submit}
      />
      <View style={styles.tick}>
        <CheckLine
          label={t('browserLogin.remember')}
          checked={remember}
          disabled={isBusy}
          onChange={setRemember}
        />
      </View>
    </RequestCard>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  tick: { marginVertical: -space.xs },
  text: { flexShrink: 1 },
});
