import { useTranslation } from '@/i18n/translation';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text, type TextProps } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useOvertakenCopy } from './overtakenCopy';
import type { Replacement } from './useReplacement';

/** Stands beside what is being written as long as it would take the place of something unseen. */
export function OvertakenNote({ written, style }: { written: Replacement; style: TextProps['style'] }) {
  const { changed } = useOvertakenCopy();
  const { colors } = useTheme();
  return written.isOvertaken() && <Text style={[style, { color: colors.text }]}>{changed}</Text>;
}

type OvertakenSheetProps = {
  visible: boolean;
  /** Without it, of the instructions. */
  title?: string;
  written: Pick<Replacement, 'join'>;
  onReplace: () => void;
  onClose: () => void;
};

/** Asks before anything is saved over what another device has saved meanwhile. */
export function OvertakenSheet({ visible, title, written, onReplace, onClose }: OvertakenSheetProps) {
  const { t } = useTranslation();
  const copy = useOvertakenCopy();
  const { join } = written;
  const closing = (next: () => void) => () => {
    onClose();
    next();
  };
  return (
    <ConfirmSheet
      visible={visible}
      title={title ?? copy.changed}
      onClose={onClose}
      actions={[
        ...(join ? [{ label: copy.both, primary: true, onPress: closing(join) }] : []),
        { label: copy.mine, onPress: closing(onReplace) },
        { label: t('common.cancel'), onPress: onClose },
      ]}
    />
  );
}
