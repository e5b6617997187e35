/*
 * Draws a bar without an input that tells the user that the room is read-only. Text still in the
 * draft stays visible and can be selected, so it can be copied out. A query for the contact
 * decides on the notice: "not found" gives the final one, and anything else gives the read-only
 * text with a button to the friends page.
 */
import { useQuery } from '@tanstack/react-query';
import { ScrollView, StyleSheet, View } from 'react-native';
import { isNotFound } from '@/api/request/apiError';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { openAppSection } from '@/navigation/openRoutes';
import { personQuery } from '@/people/personQuery';
import { contactOf } from '@/rooms/messages/roomNames';
import { useRoom } from '@/rooms/RoomContext';
import { PillButton } from '@/ui/controls/PillButton';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

const COPY = {
  'zh-CN': { parted: '你们已不能互发消息。' },
  'zh-TW': { parted: '你們已不能互傳訊息。' },
  en: { parted: 'You can’t message each other any more.' },
};

export function FriendshipEndedBar() {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const copy = useCopy(COPY);
  const room = useRoom();
  // A draft of nothing but spaces becomes empty here and shows no text box.
  const unsentText = room.draft.use(({ text }) => text.trim());
  // Empty as long as the snapshot has no contact, which keeps the query below from asking for a
  // person without an id.
  const contactId = room.snapshot.use((snapshot) => contactOf(snapshot)?.user_id ?? '');
  // Just the error is of interest. While the request runs, or if it fails for another reason such
  // as a lost connection, the button stays.
  const { error } = useQuery({ ...personQuery(room.user.id, contactId), enabled: contactId !== '' });
  // After blocking, or if the account is gone, the server answers 404: there is nobody to add again.
  const canAddAgain = !isNotFound(error);
  return (
    <View style={[styles.bar, { borderTopColor: colors.border }]}>
      {unsentText !== '' && (
        <ScrollView style={styles.unsent}>
          <Text selectable style={font.body}>
            {unsentText}
          </Text>
        </ScrollView>
      )}
      <View style={styles.notice}>
        <Text style={[font.label, styles.text, { color: colors.textDim }]}>
          {canAddAgain ? t('roomChat.readOnly') : copy.parted}
        </Text>
        {canAddAgain && (
          <PillButton label={t('roomChat.friends')} onPress={() => openAppSection('/(tabs)/friends')} />
        )}
      </View>
    </View>
  );
}

/**
 * The unsent text takes the height it needs up to 160 and scrolls beyond that, so a long draft
 * doesn't crowd out the notice.
 */
const styles = StyleSheet.create({
  bar: { gap: space.md, padding: space.lg, borderTopWidth: StyleSheet.hairlineWidth },
  unsent: { flexGrow: 0, maxHeight: 160 },
  notice: { flexDirection: 'row', alignItems: 'center', gap: space.md },
  text: { flex: 1 },
});
