/*
 * Draws the bar at the top of a room, and swaps it for a count and a cancel button while messages
 * are being selected. Focus, selection and the open sheet belong to the room object from the
 * context, not to these components. The buttons open the menu and the profile by writing to
 * `room.sheet`, and draw neither themselves. Before a sheet opens or the page is left, the
 * keyboard is put away.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { keyboard } from '@/platform/screen/keyboard';
import { useBackCloses } from '@/platform/screen/layers';
import { useContact } from '@/rooms/messages/roomNames';
import { useRoom } from '@/rooms/RoomContext';
import { exitSelecting, useSelectedCount, useSelecting } from '@/rooms/selection/roomSelection';
import { PillButton } from '@/ui/controls/PillButton';
import { Touchable } from '@/ui/controls/Touchable';
import { DrawerButton } from '@/ui/header/DrawerButton';
import { IconButton } from '@/ui/header/IconButton';
import { PageHeading } from '@/ui/header/PageHeading';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { useGoBack } from '@/ui/header/useGoBack';
import { MORE_ICON } from '@/ui/icons/menuIcons';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { anchorFromEvent } from '@/ui/menu/menuPlacement';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function RoomHeader() {
  const room = useRoom();
  // `use` subscribes to the value, so the header is drawn again when the focus changes.
  const isInFront = room.isFocused.use();
  const isSelecting = useSelecting(room);
  // Back ends the selection only while this room is in front. A room that stays mounted under
  // another page would otherwise take a Back press meant for that page.
  useBackCloses(isSelecting && isInFront, () => exitSelecting(room));
  return isSelecting ? <SelectionHeader /> : <ContactHeader />;
}

function SelectionHeader() {
  const room = useRoom();
  const { t } = useTranslation();
  const count = useSelectedCount(room);
  // The built-in back button is off, so cancelling is the way out that this bar offers.
  return (
    <ScreenHeader
      title={t('chat.selectedCount', { count })}
      showBack={false}
      divider={false}
      right={<PillButton small quiet label={t('chat.selectCancel')} onPress={() => exitSelecting(room)} />}
    />
  );
}

function ContactHeader() {
  const room = useRoom();
  // A room opened from the search gets a button that leads back, others get the drawer button.
  // `showBack` is off because `left` already fills that place.
  return (
    <ScreenHeader
      titleAlign="left"
      divider={false}
      showBack={false}
      left={room.fromSearch ? <BackButton /> : <DrawerButton />}
      center={<Contact />}
      right={<MoreButton />}
    />
  );
}

function BackButton() {
  const goBack = useGoBack();
  const { t } = useTranslation();
  const leave = () => {
    keyboard.dismiss();
    goBack();
  };
  return <IconButton name="chevron-back" label={t('common.back')} onPress={leave} />;
}

function MoreButton() {
  const room = useRoom();
  const { t } = useTranslation();
  return (
    <IconButton
      name={MORE_ICON}
      label={t('common.more')}
      onPress={(event) => {
        keyboard.dismiss();
        // The anchor is taken from the press itself, so the menu can be placed by the button that
        // opened it.
        room.sheet.set({ kind: 'menu', anchor: anchorFromEvent(event) });
      }}
    />
  );
}

function Contact() {
  const room = useRoom();
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  // Without a contact the row can't be pressed and has neither a picture nor the hint for screen
  // readers, but it still shows the name.
  const { contact, name, subtitle } = useContact(room);
  return (
    <Touchable
      disabled={!contact}
      onPress={() => {
        keyboard.dismiss();
        room.sheet.set({ kind: 'profile' });
      }}
      style={styles.contact}
    >
      {contact && <ScreenReaderText>{t('friendProfile.title')}</ScreenReaderText>}
      {contact && <PersonAvatar name={name} avatar={contact.avatar} size={32} />}
      <View style={styles.names}>
        <PageHeading numberOfLines={1} style={[font.title, styles.name]}>
          {name}
        </PageHeading>
        {!!subtitle && (
          <Text numberOfLines={1} style={[styles.line, { color: colors.textDim }]}>
            {subtitle}
          </Text>
        )}
      </View>
    </Touchable>
  );
}

/**
 * `names` may shrink, so a long name is cut off within its one line instead of pushing past the
 * picture and the buttons.
 */
const styles = StyleSheet.create({
  contact: {
    minHeight: 44,
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingHorizontal: space.xs,
  },
  names: { flexShrink: 1 },
  name: { fontSize: 17, lineHeight: 22, fontWeight: '600' },
  line: { fontSize: 12, lineHeight: 16 },
});
