/*
 * Takes a new phone number or e-mail address for the account and starts the change. Once
 * `useContactChange` has a pending change, `ContactProof` takes the place of the form, and both
 * steps work on the same hook object. When the change is complete, `onComplete` picks the message
 * and passes the new security record to `onDone`.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AccountField } from '@/auth/form/AccountField';
import { queryClient } from '@/cache/queryClient';
import { useTranslation } from '@/i18n/translation';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { EMAIL_INPUT } from '@/ui/forms/emailInput';
import { SettingsNote } from '@/ui/pages/SettingsGroup';
import { accountLayout } from '../form/accountLayout';
import { deviceRegion } from '../phone/deviceRegion';
import { composeE164, typedUnsupported } from '../phone/phoneNumbers';
import { ContactProof } from './ContactProof';
import { CountryRow } from './CountryRow';
import { earnedText, withheldReason } from './contactChange';
import { countryOfPhone, firstOpenCountry, selectableCountry } from './phoneCountry';
import type { SecurityFormProps } from './securityForms';
import { useContactChange } from './useContactChange';
import { VerifyMethods } from './VerifyMethods';

type ContactFormProps = SecurityFormProps & { kind: 'phone' | 'email' };

export function ContactForm({ kind, ownerId, record, onDone }: ContactFormProps) {
  const { t, i18n } = useTranslation();
  const closedDials = record.closed_dials ?? undefined;
  const [typed, setTyped] = useState('');
  // Worked out once, on mounting. The country comes from the account's present number if there is
  // one, with the device's country passed along as the second choice; otherwise it is the device's
  // country.
  const [chosen, setCountry] = useState(() => {
    const deviceCountry = firstOpenCountry([deviceRegion()], closedDials);
    return record.phone ? countryOfPhone(record.phone, deviceCountry, closedDials) : deviceCountry;
  });
  // Derived on each render instead of being stored, so that a changed list of closed calling codes
  // also applies to a country chosen earlier.
  const country = selectableCountry(chosen, closedDials);
  const hasContact = Boolean(record[kind]);
  // Without a present contact of this kind, no verification methods are offered and the list stays
  // empty.
  const methods = hasContact ? (record.verification_methods ?? []) : [];
  const [preferredMethod, setPreferredMethod] = useState<string>(kind);
  // The preferred method holds only while the server offers it. With `kind` 'phone' and the
  // methods 'email' and 'password', the result is 'email'; with an empty list it stays 'phone'.
  const method = methods.includes(preferredMethod) ? preferredMethod : (methods[0] ?? preferredMethod);

  const contactChange = useContactChange(ownerId, {
    formName: kind,
    onComplete: async (done) => {
      // Not awaited, so refreshing this query doesn't hold up the end of the change.
      void queryClient.invalidateQueries({ queryKey: ['phone-gate', ownerId] });
      const withheld = withheldReason(done);
      // A reason for withholding comes before the text about what was earned. If neither gives a
      // text, the plain saved message is used.
      const message = withheld ? t(withheld) : earnedText(done, t, i18n.language);
      await onDone(done.security, message || t('security.contactSaved'));
    },
  });
  // This return has to stay below all hooks, since React needs the same hooks on each render. The
  // component remains mounted during the proof, so the typed contact and the country are still
  // there if the form is shown again.
  if (contactChange.pending)
    return <ContactProof contactChange={contactChange} pending={contactChange.pending} />;

  const isPhone = kind === 'phone';
  const current = isPhone ? record.phone_masked : record.email_masked;
  const isNumberClosed = isPhone && typedUnsupported(typed, closedDials);
  const ready = typed.trim() !== '' && !isNumberClosed;
  const submit = () => {
    const contact = isPhone ? composeE164(country.dial, typed) : typed.trim();
    // The keyboard's submit key also gets here and isn't stopped by the disabled button, so
    // `ready` is checked again.
    if (ready) void contactChange.start(kind, contact, method);
  };

  // A closed region comes first, because it explains why the button is disabled.
  const hint = () => {
    if (isNumberClosed) return t('security.regionClosed');
    if (hasContact) return t('security.changeHint');
    return isPhone ? t('security.contactHint') : t('security.emailHint');
  };
  const field = isPhone
    ? ({
        label: t('security.phoneLabel'),
        placeholder: t('security.phonePlaceholder'),
        keyboardType: 'phone-pad',
        autoComplete: 'tel',
        maxLength: 24,
      } as const)
    : ({
        label: t('security.emailLabel'),
        placeholder: t('security.emailPlaceholder'),
        ...EMAIL_INPUT,
      } as const);

  return (
    <View>
      {hasContact && !!current && (
        <SettingsNote style={styles.current}>{t('security.currentContact', { value: current })}</SettingsNote>
      )}
      {isPhone && (
        <CountryRow
          country={country}
          closedDials={closedDials}
          disabled={contactChange.busy}
          onChoose={contactChange.clearingError(setCountry)}
        />
      )}
      <AccountField
        {...field}
        value={typed}
        onChangeText={contactChange.clearingError(setTyped)}
        disabled={contactChange.busy}
        onSubmitEditing={submit}
      />
      <SettingsNote style={styles.hint}>{hint()}</SettingsNote>
      {hasContact && (
        <VerifyMethods
          record={record}
          chosen={method}
          disabled={contactChange.busy}
          onChoose={setPreferredMethod}
        />
      )}
      <ErrorLine text={contactChange.error} style={accountLayout.error} />
      <AccountButton
        label={t('security.next')}
        loading={contactChange.busy}
        disabled={!ready}
        onPress={submit}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  current: { marginTop: 0, marginBottom: 16 },
  hint: { marginTop: 0, marginBottom: 20 },
});
