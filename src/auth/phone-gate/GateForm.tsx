/*
 * Lays out the form that asks for a phone number, and for an email address first where the server
 * requires one. `useGateForm` holds the state and names the current step: email, phone or code.
 * From that, the component picks the heading, the matching input and the buttons. The inputs and
 * the main button lead to the same submit function, which acts on the current step.
 */
import { StyleSheet, View } from 'react-native';
import { intlOrigin } from '@/api/origins/apiOrigins';
import { AccountField } from '@/auth/form/AccountField';
import { useTranslation } from '@/i18n/translation';
import { openSystemLink } from '@/platform/system/systemLinks';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { EMAIL_INPUT } from '@/ui/forms/emailInput';
import { askToSignOut } from '../askToSignOut';
import { accountLayout } from '../form/accountLayout';
import { CodeField } from '../security/CodeField';
import { ResendButton } from '../security/ResendButton';
import { TextButton } from '../security/TextButton';
import { GateHeading } from './GateHeading';
import { GatePhoneField } from './GatePhoneField';
import { asksOnFirstUse, reasonText } from './gateRules';
import { type GateFormProps, useGateForm } from './useGateForm';

export function GateForm(props: GateFormProps) {
  const { state } = props;
  const { t, i18n } = useTranslation();
  const form = useGateForm(props);
  const { contactChange, step, smsUnavailable } = form;
  const { busy, pending } = contactChange;

  const explanation = () => {
    // A pending change comes first, because the user then needs to know where the code went.
    if (pending) return t('security.codeSent', { destination: pending.destination ?? '' });
    return step === 'email' ? t('phoneGate.emailFirst') : reasonText(state, t, i18n.language);
  };
  // If the chosen country can't get text messages, the main button skips instead of sending. The
  // separate skip button below is then hidden, so that the form doesn't offer the same action
  // twice.
  const submitButtonSkips = step === 'phone' && smsUnavailable;
  const submitLabel = () => {
    if (step === 'code') return t('phoneGate.verify');
    return submitButtonSkips ? t('phoneGate.skipShort') : t('phoneGate.send');
  };
  // While a code is awaited, the step is "code" for both contacts, so the kind of the pending
  // change has to tell email from phone.
  const forEmail = step === 'email' || pending?.kind === 'email';

  // The key of the code field changes with the pending change and its stage, so each new code
  // starts with a freshly mounted field. Skipping is offered only in the phone part of a skippable
  // gate; the email part shows sign-out and help instead.
  return (
    <>
      <GateHeading title={forEmail ? t('phoneGate.emailTitle') : t('phoneGate.title')} text={explanation()} />
      {step === 'code' && (
        <CodeField
          key={`${pending?.id} ${pending?.stage}`}
          onPlainPage
          value={contactChange.code}
          onChangeText={contactChange.setCode}
          disabled={busy}
          onSubmitEditing={form.submit}
        />
      )}
      {step === 'email' && (
        <AccountField
          onPlainPage
          label={t('security.emailLabel')}
          placeholder={t('security.emailPlaceholder')}
          {...EMAIL_INPUT}
          value={form.typed}
          onChangeText={form.setTyped}
          disabled={busy}
          onSubmitEditing={form.submit}
        />
      )}
      {step === 'phone' && <GatePhoneField form={form} closedDials={state.closed_dials ?? undefined} />}
      <ErrorLine text={contactChange.error} style={accountLayout.error} />
      <AccountButton label={submitLabel()} loading={busy} disabled={!form.ready} onPress={form.submit} />
      {pending && (
        <View style={styles.pair}>
          <ResendButton contactChange={contactChange} />
          <TextButton
            label={pending.kind === 'email' ? t('phoneGate.changeEmail') : t('phoneGate.changeNumber')}
            disabled={busy}
            onPress={contactChange.startOver}
          />
        </View>
      )}
      <View style={styles.space} />
      {state.skippable && !forEmail ? (
        !submitButtonSkips && <TextButton label={t('phoneGate.skip')} disabled={busy} onPress={form.skip} />
      ) : (
        <SignOutAndHelp canSignOut={!asksOnFirstUse(state)} disabled={busy} />
      )}
    </>
  );
}

/**
 * The way out for users who can't skip at this point. Sign-out is left out where the number is
 * asked for on first use, because that form can be closed.
 */
function SignOutAndHelp({ canSignOut, disabled }: { canSignOut: boolean; disabled: boolean }) {
  const { t, i18n } = useTranslation();
  const help = () => openSystemLink(`${intlOrigin()}/support.html?lang=${i18n.language}`).catch(() => {});
  return (
    <View style={styles.pair}>
      {canSignOut && <TextButton label={t('settings.signOut')} disabled={disabled} onPress={askToSignOut} />}
      <TextButton label={t('phoneGate.help')} disabled={disabled} onPress={help} />
    </View>
  );
}

/**
 * `space` takes up the spare height and so pushes the last buttons to the bottom of the page. On
 * small screens it still keeps 32 points.
 */
const styles = StyleSheet.create({
  pair: { marginTop: 8, flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: 16 },
  space: { flexGrow: 1, minHeight: 32 },
});
