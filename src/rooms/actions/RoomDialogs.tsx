import { useRef } from 'react';
import { api } from '@/api/api';
import ReportSheet from '@/community/ReportSheet';
import { ContactProfileSheet } from '@/rooms/header/ContactProfileSheet';
import { roomMenu } from '@/rooms/header/roomMenu';
import type { RoomSheet } from '@/rooms/open-room/openRoom';
import { useRoom } from '@/rooms/RoomContext';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { messageMenu } from './messageActions';

/** The sheet of one kind: what it showed last stays in it while it closes. */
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
  return { visible: sheet !== null, shown: last.current, onClose };
}

/** All that opens over the room. */
export const RoomDialogs = () => (
  <>
    <RoomMenu />
    <MessageMenu />
    <Profile />
    <Report />
    <Confirm />
  </>
);

function RoomMenu() {
  const room = useRoom();
  const { shown, ...sheet } = useSheet('menu');
  return <SheetMenu {...sheet} anchor={shown?.anchor} align="end" items={shown ? roomMenu(room) : []} />;
}

function MessageMenu() {
  const room = useRoom();
  const { shown, ...sheet } = useSheet('message');
  return <SheetMenu {...sheet} anchor={shown?.anchor} items={shown ? messageMenu(room, shown.id) : []} />;
}

function Profile() {
  const { visible, onClose } = useSheet('profile');
  return <ContactProfileSheet visible={visible} onClose={onClose} />;
}

function Report() {
  const room = useRoom();
  const { shown, ...sheet } = useSheet('report');
  return (
    <ReportSheet
      {...sheet}
      onSubmit={(report) => api.reportRoom(room.id, report, shown?.messageId, { ownerId: room.user.id })}
    />
  );
}

function Confirm() {
  const { shown, ...sheet } = useSheet('confirm');
  const request = shown?.request;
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
