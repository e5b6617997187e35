/*
 * Draws what assistants add to a chat besides plain replies: the sender's name above a message, a
 * line about a handover and a card with a question. The notice arrives as unknown data and is read
 * field by field, while the other two get typed values from their caller.
 */
import { StyleSheet, View } from 'react-native';
import type { BotAuthor } from '@/api/records/bot';
import { useTranslation } from '@/i18n/translation';
import { record, text } from '@/lib/readers';
import { PillButton } from '@/ui/controls/PillButton';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { BotAvatar } from './BotAvatar';

/**
 * Marked as a heading so that screen readers can jump from one sender to the next.
 */
export function BotSenderLabel({ sender }: { sender: BotAuthor }) {
  const { colors } = useTheme();
  return (
    <View style={styles.sender}>
      <BotAvatar bot={sender} size={24} />
      <Text
        accessibilityRole="header"
        aria-level={2}
        numberOfLines={1}
        style={[styles.name, { color: colors.textDim }]}
      >
        {sender.name}
      </Text>
    </View>
  );
}

const readNotice = record({}, { from_kind: text, from_bot_id: text, to_bot_id: text, note: text });

/** Tells that one assistant has handed the work to another. */
export function BotNotice({ notice, bots }: { notice: unknown; bots: readonly BotAuthor[] }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // A notice that cannot be read leaves the fields undefined. The line is then still drawn, with
  // general words in place of the names.
  const { from_kind, from_bot_id, to_bot_id, note } = readNotice(notice) ?? {};
  // `||` also replaces an empty name. An assistant that is not in `bots` gets the general word
  // too.
  const nameOf = (id?: string | null) => bots.find((bot) => bot.id === id)?.name || t('bots.singular');
  const sender = from_kind === 'assistant' ? t('drawer.assistant') : nameOf(from_bot_id);
  const line = `${sender} ${t('bots.toolHandOff', { name: nameOf(to_bot_id) })}`;
  // The translated text carries only the receiver's name, and the sender is put in front of it. A
  // note follows after a dot, and an empty one adds no separator.
  return <Text style={[styles.notice, { color: colors.textDim }]}>{note ? `${line} · ${note}` : line}</Text>;
}

/** A question that an assistant asks its owner. */
export function AskOwnerCard({ question, onReply }: { question: string; onReply: () => void }) {
  // The card only shows the question; answering is left to `onReply`.
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.border }]}>
      <Text selectable style={[font.body, styles.question]}>
        {question}
      </Text>
      <View style={styles.reply}>
        <PillButton label={t('bots.reply')} onPress={onReply} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  sender: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  name: { flexShrink: 1, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  notice: { fontSize: 12, lineHeight: 16, textAlign: 'center' },
  card: {
    padding: space.md,
    gap: space.md,
    borderRadius: radius.lg,
    borderWidth: StyleSheet.hairlineWidth,
  },
  question: { lineHeight: 25 },
  reply: { flexDirection: 'row' },
});
