import { AccountField, type AccountFieldProps } from '@/auth/form/AccountField';
import { useTranslation } from '@/i18n/translation';
import { CODE_LENGTH, codeDigits } from '../form/codeDigits';

export const isCode = (typed: string) => typed.length === CODE_LENGTH;

type CodeFieldProps = Pick<AccountFieldProps, 'value' | 'disabled' | 'onPlainPage' | 'onSubmitEditing'> & {
  onChangeText: (code: string) => void;
};

/** Give the field a new `key` for each awaited code, so that the keyboard suggests the new code. */
export function CodeField({ onChangeText, ...props }: CodeFieldProps) {
  const { t } = useTranslation();
  return (
    <AccountField
      label={t('security.codePlaceholder')}
      placeholder={t('security.codePlaceholder')}
      keyboardType="number-pad"
      autoComplete="one-time-code"
      onChangeText={(text) => onChangeText(codeDigits(text))}
      autoFocus
      {...props}
    />
  );
}
