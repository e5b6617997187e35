import { useRef } from 'react';
import { api } from '@/api/api';
import ReportSheet from '@/community/ReportSheet';
import { useTranslation, useUiLanguage } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import type { MenuItem } from '@/ui/menu/menuItems';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { messageMenu } from './actions/messageActions';
import { ForwardDialog } from './forwarding/ForwardDialog';
import { openForward } from './forwarding/forwardMessages';
import { ContactProfileSheet } from './header/ContactProfileSheet';
import { roomMenu } from './header/roomMenu';
import type { RoomSheet } from './open-room/openRoom';
import { useRoom } from './RoomContext';
import { ROOM_COPY } from './roomCopy';
import { RoomSearchPage } from './search/RoomSearchPage';
import { selectedMessages, shareSelectedAsImage, useSelectedCount } from './selection/roomSelection';
import { SelectionShareImage } from './selection/SelectionShareImage';

/** `latestSheet` stays set after the sheet has closed, so that its content is still drawn while it slides out. */
function useSheet<Kind extends RoomSheet['kind']>(kind: Kind) {
  type Sheet = Extract<RoomSheet, { kind: Kind }>;
  const isKind = (sheet: RoomSheet | null): sheet is Sheet => sheet?.kind === kind;
  const room = useRoom();
  const sheet = room.sheet.use((open) => (isKind(open) ? open : null));
  const last = useRef<Sheet | null>(null);
  if (isKind(sheet)) last.current = sheet;
  const onClose = () => {
    if (isKind(room.sheet.get())) room.sheet.set(null);
  };
  return { visible: sheet !== null, latestSheet: last.current, onClose };
}

export const RoomDialogs = () => (
  <>
    <RoomMenu />
    <MessageMenu />
    <Profile />
    <Report />
    <Confirm />
    <ShareMenu />
    <SelectionShareImage />
    <ForwardDialog />
    <RoomSearchPage />
  </>
);

function RoomMenu() {
  const room = useRoom();
  // Draws the menu again when the language changes.
  useUiLanguage();
  const { latestSheet, ...sheet } = useSheet('menu');
  return (
    <SheetMenu
      {...sheet}
      anchor={latestSheet?.anchor}
      align="end"
      items={latestSheet ? roomMenu(room) : []}
    />
  );
}

function MessageMenu() {
  const room = useRoom();
  // Draws the menu again when the language changes.
  useUiLanguage();
  const { latestSheet, ...sheet } = useSheet('message');
  return (
    <SheetMenu
      {...sheet}
      anchor={latestSheet?.anchor}
      items={latestSheet ? messageMenu(room, latestSheet.id) : []}
    />
  );
}

function ShareMenu() {
  const room = useRoom();
  const { t } = useTranslation();
  const copy = useCopy(ROOM_COPY);
  const count = useSelectedCount(room);
  const { visible, onClose } = useSheet('share');
  const items: MenuItem[] = [
    {
      label: copy.sendFriend,
      icon: 'person-outline',
      onPress: () =>
        afterSheetClose(() =>
          openForward(
            room,
            selectedMessages(room).map(({ id }) => id),
          ),
        ),
    },
    {
      label: copy.shareImage,
      icon: 'image-outline',
      onPress: () => afterSheetClose(() => shareSelectedAsImage(room)),
    },
  ];
  const title = t('chat.selectedCount', { count });
  return <SheetMenu visible={visible} onClose={onClose} title={title} items={items} />;
}

function Profile() {
  const { visible, onClose } = useSheet('profile');
  return <ContactProfileSheet visible={visible} onClose={onClose} />;
}

function Report() {
  const room = useRoom();
  const { latestSheet, ...sheet } = useSheet('report');
  return (
    <ReportSheet
      {...sheet}
      about={latestSheet?.messageId ?? room.id}
      onSubmit={(report) =>
        api.reportRoom(room.id, report, latestSheet?.messageId, { ownerId: room.user.id })
      }
    />
  );
}

function Confirm() {
  const { latestSheet, ...sheet } = useSheet('confirm');
  const request = latestSheet?.request;
  return (
    <ConfirmSheet
      {...sheet}
      title={request?.title}
      message={request?.message}
      messageLines={request?.messageLines}
      confirmLabel={request?.label ?? ''}
      onConfirm={() => request?.run()}
    />
  );
}
