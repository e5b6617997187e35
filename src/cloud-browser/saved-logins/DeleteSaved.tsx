/*
 * Shows a delete button that calls onDelete only after the user confirms in a sheet.
 */
import { useState } from 'react';
import { TextButton } from '@/auth/security/TextButton';
import { useTranslation } from '@/i18n/translation';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

/**
 * `question` becomes the title of the sheet and `what` the message below it, cut to two lines.
 */
type DeleteSavedProps = { question: string; what: string; disabled: boolean; onDelete: () => void };

export function DeleteSaved({ question, what, disabled, onDelete }: DeleteSavedProps) {
  const { t } = useTranslation();
  // Only opens and closes the sheet; the deletion itself is left to the caller's onDelete.
  const [isAsking, setAsking] = useState(false);
  return (
    <>
      <TextButton danger label={t('common.delete')} disabled={disabled} onPress={() => setAsking(true)} />
      <ConfirmSheet
        visible={isAsking}
        title={question}
        message={what}
        messageLines={2}
        confirmLabel={t('common.delete')}
        onConfirm={onDelete}
        onClose={() => setAsking(false)}
      />
    </>
  );
}
