/*
 * A header button whose menu offers two ways to create a routine: by hand, which is left to
 * `onManual`, or in a chat opened in the current language. Both wait for the menu's sheet to close
 * first.
 */
import { useTranslation } from '@/i18n/translation';
import { MenuButton } from '@/ui/header/MenuButton';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { openRoutineChat } from './openRoutineChat';

export function RoutineAddButton({ onManual }: { onManual: () => void }) {
  const { t, i18n } = useTranslation();
  return (
    <MenuButton
      name="add"
      label={t('routines.create')}
      items={[
        {
          label: t('routines.createManually'),
          icon: 'pencil-outline',
          onPress: () => afterSheetClose(onManual),
        },
        {
          label: t('routines.createInChat'),
          icon: { mci: 'message-plus-outline' },
          onPress: () => afterSheetClose(() => openRoutineChat(i18n.language)),
        },
      ]}
    />
  );
}
