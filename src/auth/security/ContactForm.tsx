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
import { countryOfPhone, firstCountry, openCountry } from './phoneCountry';
import type { SecurityFormProps } from './securityForms';
import { useContactChange } from './useContactChange';
import { VerifyMethods } from './VerifyMethods';

type ContactFormProps = SecurityFormProps & { kind: 'phone' | 'email' };

export function ContactForm({ kind, ownerId, record, onDone }: ContactFormProps) {
  const { t, i18n } = useTranslation();
  const closed = record.closed_dials ?? undefined;
  const [typed, setTyped] = useState('');
  const [chosen, setCountry] = useState(() => {
    const ofDevice = firstCountry([deviceRegion()], closed);
    return record.phone ? countryOfPhone(record.phone, ofDevice, closed) : ofDevice;
  });
  const country = openCountry(chosen, closed);
  const changes = Boolean(record[kind]);
  const methods = changes ? (record.verification_methods ?? []) : [];
  const [wanted, setMethod] = useState<string>(kind);
  const method = methods.includes(wanted) ? wanted : (methods[0] ?? wanted);

  const change = useContactChange(ownerId, {
    place: kind,
    onComplete: async (done) => {
      void queryClient.invalidateQueries({ queryKey: ['phone-gate', ownerId] });
      const withheld = withheldReason(done);
      const message = withheld ? t(withheld) : earnedText(done, t, i18n.language);
      await onDone(done.security, message || t('security.contactSaved'));
    },
  });
  if (change.pending) return <ContactProof change={change} pending={change.pending} />;

  const isPhone = kind === 'phone';
  const current = isPhone ? record.phone_masked : record.email_masked;
  const closedCountry = isPhone && typedUnsupported(typed, closed);
  const ready = typed.trim() !== '' && !closedCountry;
  const next = () => {
    const contact = isPhone ? composeE164(country.dial, typed) : typed.trim();
    if (ready) void change.start(kind, contact, method);
  };

  const hint = () => {
    if (closedCountry) return t('security.regionClosed');
    if (changes) return t('security.changeHint');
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
      {changes && !!current && (
        <SettingsNote style={styles.current}>{t('security.currentContact', { value: current })}</SettingsNote>
      )}
      {isPhone && (
        <CountryRow
          country={country}
          closedDials={closed}
          disabled={change.busy}
          onChoose={change.clearingError(setCountry)}
        />
      )}
      <AccountField
        {...field}
        value={typed}
        onChangeText={change.clearingError(setTyped)}
        disabled={change.busy}
        onSubmitEditing={next}
      />
      <SettingsNote style={styles.hint}>{hint()}</SettingsNote>
      {changes && (
        <VerifyMethods record={record} chosen={method} disabled={change.busy} onChoose={setMethod} />
      )}
      <ErrorLine text={change.error} style={accountLayout.error} />
      <AccountButton label={t('security.next')} loading={change.busy} disabled={!ready} onPress={next} />
    </View>
  );
}

const styles = StyleSheet.create({
  current: { marginTop: 0, marginBottom: 16 },
  hint: { marginTop: 0, marginBottom: 20 },
});
