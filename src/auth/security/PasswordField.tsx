/*
 * Provides a password input and the button that shows or hides its text. The parent owns `shown`,
 * so one button can serve several fields.
 */
import { AccountField, type AccountFieldProps } from '@/auth/form/AccountField';
import { useTranslation } from '@/i18n/translation';
import { TextButton } from './TextButton';

type PasswordFieldProps = Omit<AccountFieldProps, 'secureTextEntry'> & { shown: boolean };

/**
 * The order of the props matters: a caller may override the length limit, but not
 * `secureTextEntry`, which follows the spread.
 */
export const PasswordField = ({ shown, ...field }: PasswordFieldProps) => (
  <AccountField maxLength={128} {...field} secureTextEntry={!shown} />
);

type ShowPasswordsProps = { shown: boolean; onChange: (shown: boolean) => void };

export function ShowPasswords({ shown, onChange }: ShowPasswordsProps) {
  const { t } = useTranslation();
  return (
    <TextButton
      alignStart
      label={shown ? t('security.hidePassword') : t('security.showPassword')}
      onPress={() => onChange(!shown)}
    />
  );
}
