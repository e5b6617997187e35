import { useTranslation } from '@/i18n/translation';
import { AccountField, type AccountFieldProps } from './AccountField';

const CODE_LENGTH = 6;

export const isCode = (typed: string) => typed.trim().length === CODE_LENGTH;

type CodeFieldProps = Pick<
  AccountFieldProps,
  'value' | 'onChangeText' | 'disabled' | 'onPlainPage' | 'onSubmitEditing'
>;

/** Give it the change and its stage as key: the keyboard then offers each new code. */
export function CodeField(props: CodeFieldProps) {
  const { t } = useTranslation();
  return (
    <AccountField
      label={t('security.codePlaceholder')}
      placeholder={t('security.codePlaceholder')}
      keyboardType="number-pad"
      autoComplete="one-time-code"
      maxLength={CODE_LENGTH}
      autoFocus
      {...props}
    />
  );
}
