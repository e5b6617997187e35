import type { ReactNode } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { type ConfirmAction, ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { FormPage } from './FormPage';

export type FormSheetProps = {
  visible: boolean;
  title?: string;
  children: ReactNode;
  /** Called when the user closes the form, but never while `busy`. The parent must hide the form. */
  onClose: () => void;
  onSave?: () => void;
  busy?: boolean;
  valid?: boolean;
  error?: string | null;
  saveLabel?: string;
  /** Fills the screen, and can have a Delete button. */
  fullScreen?: boolean;
  onDelete?: () => void;
};

export function FormSheet(props: FormSheetProps) {
  return props.fullScreen ? <FormPage {...props} /> : <FormCard {...props} />;
}

function FormCard({
  visible,
  title,
  children,
  onClose,
  onSave,
  busy = false,
  valid = true,
  error,
  saveLabel,
}: FormSheetProps) {
  const { t } = useTranslation();
  const bodyMaxHeight = useBodyHeight(onSave !== undefined);
  const save = saveLabel ?? t('common.save');
  const actions: ConfirmAction[] = onSave
    ? [
        {
          label: busy ? t('common.saving') : save,
          onPress: onSave,
          primary: true,
          disabled: busy || !valid,
        },
        { label: t('common.cancel'), onPress: onClose, disabled: busy },
      ]
    : [{ label: t('common.close'), onPress: onClose, disabled: busy }];
  return (
    <ConfirmSheet
      visible={visible}
      title={title}
      onClose={() => {
        if (!busy) onClose();
      }}
      actions={actions}
      fitLabels={[save, t('common.saving')]}
      bodyMaxHeight={bodyMaxHeight}
      error={error}
    >
      {children}
    </ConfirmSheet>
  );
}

/** Height of the card's title, buttons and margins, in points. */
const AROUND_BODY = { withSave: 220, closeOnly: 160 };

function useBodyHeight(hasSave: boolean): number {
  const { height } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  const around = hasSave ? AROUND_BODY.withSave : AROUND_BODY.closeOnly;
  return Math.max(80, Math.min(0.52 * height, height - top - bottom - around));
}
