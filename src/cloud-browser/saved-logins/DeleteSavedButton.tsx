/*
 * Shows a delete button that calls onDelete only after the user confirms in a sheet.
 */
import { useState } from 'react';
import { TextButton } from '@/auth/security/TextButton';
import { useTranslation } from '@/i18n/translation';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

/**
 * `question` becomes the title of the sheet; `itemName` is the message that tells which entry will
 * go.
 */
type DeleteSavedProps = { question: string; itemName: string; disabled: boolean; onDelete: () => void };

export function DeleteSavedButton({ question, itemName, disabled, onDelete }: DeleteSavedProps) {
  const { t } = useTranslation();
  // Only opens and closes the sheet; the request and its errors belong to the form that passes
  // onDelete.
  const [isConfirming, setConfirming] = useState(false);
  return (
    <>
      <TextButton danger label={t('common.delete')} disabled={disabled} onPress={() => setConfirming(true)} />
      <ConfirmSheet
        visible={isConfirming}
        title={question}
        message={itemName}
        messageLines={2}
        confirmLabel={t('common.delete')}
        onConfirm={onDelete}
        onClose={() => setConfirming(false)}
      />
    </>
  );
}
