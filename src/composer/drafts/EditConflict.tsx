import { useTranslation } from '@/i18n/translation';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text, type TextProps } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useEditConflictCopy } from './editConflictCopy';
import type { TextReplacement } from './useTextReplacement';

/** Says that another device has changed the text that is being edited. */
export function EditConflictNote({
  replacement,
  style,
}: {
  replacement: TextReplacement;
  style: TextProps['style'];
}) {
  const { changed } = useEditConflictCopy();
  const { colors } = useTheme();
  return replacement.hasConflict() && <Text style={[style, { color: colors.text }]}>{changed}</Text>;
}

type EditConflictSheetProps = {
  visible: boolean;
  /** Defaults to the title for project instructions. */
  title?: string;
  /** Puts both texts into the draft. Missing if they can't be combined. */
  onJoin?: (() => void) | null;
  onReplace: () => void;
  onClose: () => void;
};

export function EditConflictSheet({ visible, title, onJoin, onReplace, onClose }: EditConflictSheetProps) {
  const { t } = useTranslation();
  const copy = useEditConflictCopy();
  const closeAnd = (action: () => void) => () => {
    onClose();
    action();
  };
  return (
    <ConfirmSheet
      visible={visible}
      title={title ?? copy.changed}
      onClose={onClose}
      actions={[
        ...(onJoin ? [{ label: copy.both, primary: true, onPress: closeAnd(onJoin) }] : []),
        { label: copy.mine, onPress: closeAnd(onReplace) },
        { label: t('common.cancel'), onPress: onClose },
      ]}
    />
  );
}
