import { useState } from 'react';
import { View } from 'react-native';
import { openChatById, openNewChatWith } from '@/chat/requests/chatRoutes';
import { useTranslation } from '@/i18n/translation';
import { Ionicons } from '@/ui/icons/Ionicons';
import { MenuRow } from '@/ui/menu/MenuRow';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { drawerStyles } from '../drawerStyles';
import { deleteUnsent, type UnsentText } from '../unsentTexts';
import type { DrawerNavigation } from '../useDrawerNavigation';
import { RowNote } from './ThreadRow';

type UnsentRowProps = { unsent: UnsentText; userId: string } & Pick<DrawerNavigation, 'leave'>;

export function UnsentRow({ unsent, userId, leave }: UnsentRowProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [menu, setMenu] = useState<MenuAnchor | null>(null);
  const [isAsking, setAsking] = useState(false);
  const text = unsent.text || t('chat.queuedAttachment');
  const open = () => {
    if (unsent.isInChat) openChatById(unsent.id);
    else openNewChatWith({ draftKey: unsent.id, project: unsent.project });
  };
  return (
    <>
      <MenuRow
        onPress={() => leave(open)}
        onMenu={setMenu}
        style={({ pressed }) => [
          drawerStyles.row,
          (pressed || menu !== null) && { backgroundColor: colors.surfaceHi },
        ]}
      >
        <View style={drawerStyles.icon}>
          <Ionicons name="chatbubble-outline" size={15} color={colors.textDim} />
        </View>
        <View style={drawerStyles.grow}>
          <Text numberOfLines={1} style={[drawerStyles.label, { color: colors.text }]}>
            {text}
          </Text>
        </View>
        <RowNote icon="time-outline">{t('drawer.notSent')}</RowNote>
      </MenuRow>
      <SheetMenu
        visible={menu !== null}
        anchor={menu}
        align="end"
        items={[
          {
            label: t('common.delete'),
            icon: 'trash-outline',
            destructive: true,
            onPress: () => afterSheetClose(() => setAsking(true)),
          },
        ]}
        onClose={() => setMenu(null)}
      />
      <ConfirmSheet
        visible={isAsking}
        title={t('settings.storageDeleteItem')}
        message={text}
        messageLines={4}
        confirmLabel={t('common.delete')}
        onClose={() => setAsking(false)}
        onConfirm={() => void deleteUnsent(userId, unsent)}
      />
    </>
  );
}
