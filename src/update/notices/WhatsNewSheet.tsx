/*
 * Shows the list of new features in a dialog, where a tap on a row opens that feature.
 * `useWhatsNew` supplies the items and decides whether the dialog is visible. Every way out goes
 * through its `close`: the button, the dialog's own closing and a tap on a row.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import type { WhatsNewItem } from '@/api/endpoints/devices/appReleases';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useSheetFrame } from '@/ui/layout/sheetFrame';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { DialogCard } from '@/ui/sheets/DialogCard';
import { DialogTitle } from '@/ui/sheets/DialogTexts';
import { CARD_MAX_WIDTH } from '@/ui/sheets/floatingCard';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ActionPill } from '../buttons/ActionPill';
import { openNewsItem } from './openNewsItem';
import { useWhatsNew } from './useWhatsNew';

/** Presents new features once. Another user has a news sheet of their own. */
export const WhatsNewSheet = ({ userId }: { userId: string }) => <WhatsNewContent key={userId} />;

/**
 * Kept apart from the exported component so that the user's id can serve as its key. A changed key
 * makes React mount it anew, and no state of the previous user remains.
 */
function WhatsNewContent() {
  const { items, isShown, close } = useWhatsNew();
  const { t } = useTranslation();
  const frame = useSheetFrame(CARD_MAX_WIDTH);
  return (
    <DialogCard visible={isShown} onClose={close} frame={frame}>
      <DialogTitle>{t('whatsNew.title')}</DialogTitle>
      <ScrollView bounces={false} style={styles.list}>
        {items.map((item, index) => (
          <ItemRow
            key={item.key}
            item={item}
            isFirst={index === 0}
            onPress={() => {
              // The sheet is closed first and the feature is opened through `afterSheetClose`, so
              // the new page doesn't compete with a dialog that is still on the screen.
              close();
              afterSheetClose(() => openNewsItem(item));
            }}
          />
        ))}
      </ScrollView>
      <ActionPill label={t('whatsNew.done')} onPress={close} />
    </DialogCard>
  );
}

/**
 * Keys other than the two known ones get the general icon, so the list can contain new features
 * without a change here.
 */
const iconOf = ({ key }: WhatsNewItem) => {
  if (key === 'video') return 'videocam-outline';
  return key === 'photo-video' ? 'image-outline' : 'sparkles-outline';
};

type ItemRowProps = { item: WhatsNewItem; isFirst: boolean; onPress: () => void };

/**
 * The line is drawn above each row except the first, so three items have two lines and none at the
 * outer edges.
 */
function ItemRow({ item, isFirst, onPress }: ItemRowProps) {
  const { colors, font } = useTheme();
  return (
    <Touchable
      onPress={onPress}
      style={[styles.row, !isFirst && [styles.below, { borderColor: colors.border }]]}
    >
      <Ionicons name={iconOf(item)} size={22} color={colors.text} />
      <View style={styles.texts}>
        <Text style={[font.bodyStrong, styles.title]}>{item.title}</Text>
        <Text style={[styles.body, { color: colors.textDim }]}>{item.body}</Text>
      </View>
      <Ionicons name="chevron-forward" size={18} color={colors.textDim} />
    </Touchable>
  );
}

/**
 * `list` takes no more height than its items need, but may shrink below that. A long list then
 * scrolls inside the card, and the button beneath it stays within reach.
 */
const styles = StyleSheet.create({
  list: { flexGrow: 0, flexShrink: 1, marginBottom: 16 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 14, paddingVertical: 14 },
  below: { borderTopWidth: StyleSheet.hairlineWidth },
  texts: { flex: 1, gap: 2 },
  title: { lineHeight: 22 },
  body: { fontSize: 14, lineHeight: 20 },
});
