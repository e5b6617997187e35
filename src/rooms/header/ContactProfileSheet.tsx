/*
 * Shows the profile of the room's contact in a bottom sheet, with a second view for the large
 * photo. One flag, `showsPhoto`, decides on the header's title, its back button and the body, so
 * they change together. The back button and the system's Back share `hidePhoto`, and both lead
 * from the photo to the profile.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { useBackCloses } from '@/platform/screen/layers';
import { useContact } from '@/rooms/messages/roomNames';
import { useRoom } from '@/rooms/RoomContext';
import { Touchable } from '@/ui/controls/Touchable';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { RetryingImage } from '@/ui/images/RetryingImage';
import { BottomSheet } from '@/ui/sheets/BottomSheet';
import { SheetHeader } from '@/ui/sheets/SheetHeader';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AdminAccountFacts } from '@/usage/operations/AdminAccountFacts';

/**
 * Also the size of the picture that stands in when the large photo fails to load. That one gets no
 * `avatar`, so it doesn't ask for the same image again.
 */
const AVATAR_SIZE = 76;

type ContactProfileSheetProps = { visible: boolean; onClose: () => void };

export const ContactProfileSheet = ({ visible, onClose }: ContactProfileSheetProps) => (
  <BottomSheet visible={visible} onClose={onClose} showClose={false}>
    {/* Unmounts with the sheet, so that it opens with the profile again, not with the photo. */}
    <Profile onClose={onClose} />
  </BottomSheet>
);

function Profile({ onClose }: { onClose: () => void }) {
  const room = useRoom();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [showsPhoto, setShowsPhoto] = useState(false);
  // The contact can be missing. The name is still shown then, and `AdminAccountFacts` gets '' as
  // its id.
  const { contact, name, subtitle } = useContact(room);
  // Without an address the picture isn't wrapped in a `Touchable`, since there is no photo to
  // enlarge.
  const avatar = mediaUrl(contact?.avatar);
  const hidePhoto = () => setShowsPhoto(false);
  // Takes Back only while the photo is open. On the profile, Back is left to others, such as the
  // sheet itself.
  useBackCloses(showsPhoto, hidePhoto);
  const openUsage = (user: string) => {
    // The sheet is closed before the page is pushed, otherwise it would still be open when the
    // user comes back.
    onClose();
    pushPage({ pathname: '/admin-usage', params: { user } });
  };
  // Shared by both branches below, so the picture looks the same whether or not it can be tapped.
  const picture = <PersonAvatar name={name} avatar={avatar} size={AVATAR_SIZE} />;
  return (
    <>
      <SheetHeader
        title={t(showsPhoto ? 'friendProfile.viewPhoto' : 'friendProfile.title')}
        left={showsPhoto ? { label: t('common.back'), icon: 'chevron-back', onPress: hidePhoto } : undefined}
        right={{ label: t('common.close'), icon: 'close', onPress: onClose }}
      />
      {showsPhoto ? (
        <RetryingImage
          uri={avatar}
          resizeMode="contain"
          accessibilityLabel={t('friendProfile.viewPhoto')}
          containerStyle={styles.photo}
          fallback={<PersonAvatar name={name} size={AVATAR_SIZE} />}
        />
      ) : (
        <View style={styles.profile}>
          {avatar ? (
            <Touchable accessibilityLabel={t('friendProfile.viewPhoto')} onPress={() => setShowsPhoto(true)}>
              {picture}
            </Touchable>
          ) : (
            picture
          )}
          <View>
            <Text selectable style={[styles.name, { color: colors.text }]}>
              {name}
            </Text>
            {!!subtitle && (
              <Text selectable style={[styles.line, { color: colors.textDim }]}>
                {subtitle}
              </Text>
            )}
          </View>
          <AdminAccountFacts userId={contact?.user_id ?? ''} onOpenUsage={openUsage} />
        </View>
      )}
    </>
  );
}

/**
 * The photo gets a square as wide as the sheet, which keeps its space while the image loads. The
 * centring matters for the small avatar that replaces a failed image.
 */
const styles = StyleSheet.create({
  photo: { width: '100%', aspectRatio: 1, alignItems: 'center', justifyContent: 'center' },
  profile: { alignItems: 'center', gap: space.lg, padding: space.xl },
  name: { fontSize: 20, lineHeight: 26, fontWeight: '700', textAlign: 'center' },
  line: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
});
