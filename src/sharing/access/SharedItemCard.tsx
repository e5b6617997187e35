/*
 * Draws the card at the top of the panel that says what is being shared: icon, title, a line of
 * details and the names of files. It reads the sheet state in separate slices. A whole chat also
 * gets a button that renews its snapshot through refreshChat.
 */
import { StyleSheet, View } from 'react-native';
import { shownFileName } from '@/files/shownFileName';
import { useTranslation } from '@/i18n/translation';
import { joinWithDots } from '@/lib/joinWithDots';
import { PillButton } from '@/ui/controls/PillButton';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { fmtShare } from '../texts/shareTexts';
import { formatShareTime } from '../texts/shareWording';
import { usePanelTexts } from '../texts/usePanelTexts';
import { refreshChat } from './linkActions';
import { isWholeChat } from './shareSelectors';
import type { ShareSheet } from './shareSheet';

/**
 * Used unless a whole conversation is shared, which has an icon of its own.
 */
const ICONS = { chat: 'chatbubble-outline', file: 'document-text-outline', app: 'apps-outline' } as const;

export function SharedItemCard({ sheet, title }: { sheet: ShareSheet; title: string }) {
  const texts = usePanelTexts();
  const { i18n } = useTranslation();
  const { colors } = useTheme();
  const isWhole = sheet.state.use((state) => isWholeChat(state, sheet.subject));
  const record = sheet.state.use((state) => state.record);
  const fileNames = sheet.state.use((state) => state.fileNames);
  // Goes from 'running' to 'done' and, after a moment, back to 'idle'; a failure goes straight to
  // 'idle'. Only the visible button label changes when done, the spoken one stays the same.
  const refresh = sheet.state.use((state) => state.refresh);

  const { kind } = sheet.subject;
  // Only a whole chat has a time to show. For other items this is false, which passes through asOf
  // without formatting a text.
  const snapshotTime = isWhole && formatShareTime(record?.snapshot_at, i18n.language);
  const asOf = snapshotTime && fmtShare(texts.asOf, { time: snapshotTime });
  // Uses || rather than ??, so an empty host also falls back to the link, shown without its http
  // or https prefix.
  const address = record?.site?.host || record?.link_url?.replace(/^https?:\/\//i, '');
  // Chats state their scope instead of an address. If a file or app has neither host nor link,
  // this is undefined and the line is left out.
  const subtitle =
    kind === 'chat' ? joinWithDots(isWhole ? texts.scopeConversation : texts.scopeMessage, asOf) : address;
  return (
    <View style={[styles.card, { backgroundColor: colors.bg }]}>
      <Ionicons name={isWhole ? 'chatbubbles-outline' : ICONS[kind]} size={22} color={colors.textDim} />
      <View style={styles.texts}>
        <Text numberOfLines={2} style={[styles.title, { color: colors.text }]}>
          {shownFileName(title) || texts.share}
        </Text>
        {!!subtitle && (
          <Text
            numberOfLines={kind === 'chat' ? 2 : 1}
            ellipsizeMode="middle"
            style={[styles.subtitle, { color: colors.textDim }]}
          >
            {subtitle}
          </Text>
        )}
        {fileNames.length > 0 && (
          <View style={styles.files}>
            <Ionicons name="attach" size={16} color={colors.textDim} />
            <Text style={[styles.subtitle, styles.names, { color: colors.textDim }]}>
              {fileNames.map(shownFileName).join(', ')}
            </Text>
          </View>
        )}
      </View>
      {isWhole && (
        <PillButton
          small
          label={refresh === 'done' ? texts.refreshed : texts.refresh}
          accessibilityLabel={texts.refresh}
          loading={refresh === 'running'}
          onPress={() => void refreshChat(sheet)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12, borderRadius: radius.md },
  texts: { flex: 1, minWidth: 0 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
  files: { flexDirection: 'row', gap: 4, marginTop: 2 },
  names: { flex: 1 },
  subtitle: { fontSize: 13, lineHeight: 18 },
});
