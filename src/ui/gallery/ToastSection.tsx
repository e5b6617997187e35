/*
 * Offers a button for each kind of toast, plus one with a long message.
 */
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { useToast } from '@/ui/notices/useToast';
import { Sample } from './Sample';

/**
 * The error toast is handed an `Error` object where the others get translated text. The long one
 * repeats its message three times to show how a toast copes with length.
 */
export function ToastSection() {
  const toast = useToast();
  const { t } = useTranslation();
  return (
    <Sample title="Toast" row>
      <PillButton label="success" onPress={() => toast.success(t('memory.saved'))} />
      <PillButton label="info" onPress={() => toast.info(t('common.loading'))} />
      <PillButton label="error" onPress={() => toast.error(new Error('Traceback: line 3'))} />
      <PillButton label="long" onPress={() => toast.info(t('errors.attachmentUnsupported').repeat(3))} />
    </Sample>
  );
}
