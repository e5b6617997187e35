/*
 * Wraps a message so that a tap anywhere on it picks it or drops it again. The picked keys are
 * held by the chat, not by the row: the row derives its key, reads whether the chat's set has it,
 * and hands each tap to `toggleSelected` with the same key.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useChat } from '@/chat/ChatContext';
import { cleanMsgText } from '@/chat/menus/copyMessage';
import { pickedAs, toggleSelected } from '@/chat/menus/selectedMessages';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { type Translate, useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { coveredBy } from '@/ui/layout/covered';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { problemText } from './reply/replyProblems';

/**
 * What a screen reader says for the row: its text, else the file names, such as "a.pdf, b.png",
 * else its problem. It needs `||` rather than `??`, because an empty text and an empty list joined
 * to '' must fall through too.
 */
const wordsFor = (row: ChatRow, t: Translate) =>
  cleanMsgText(row) || row.attachments?.map(({ name }) => name).join(', ') || problemText(row, t);

/** A message that can be picked, while messages are. */
export function SelectionRow({ row, children }: { row: ChatRow; children: ReactNode }) {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors } = useTheme();
  const key = pickedAs(row);
  // While the chat has no set of keys, `has` yields undefined, and the comparison turns that into
  // "not picked".
  const isPicked = chat.selectedRowKeys.use((keys) => keys?.has(key) === true);
  const mark = isPicked
    ? { backgroundColor: colors.accent, borderColor: colors.accent }
    : { borderColor: colors.borderHi };
  // The content takes no touches itself, so links and buttons inside the message don't react and
  // the tap reaches the checkbox around them.
  return (
    <Touchable
      accessibilityRole="checkbox"
      accessibilityLabel={wordsFor(row, t)}
      accessibilityState={{ checked: isPicked }}
      onPress={() => toggleSelected(chat, key)}
      style={[styles.row, isPicked && { backgroundColor: colors.accentSoft }]}
    >
      <View style={styles.column}>
        <View style={[styles.mark, mark]}>
          {isPicked && <Ionicons name="checkmark" size={13} color={colors.onAccent} />}
        </View>
      </View>
      <View {...coveredBy(true)} pointerEvents="none" style={styles.content}>
        {children}
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 44, flexDirection: 'row', borderRadius: radius.sm, paddingRight: space.xs },
  column: { width: 26, paddingTop: space.sm, paddingLeft: 2 },
  mark: {
    width: 20,
    height: 20,
    borderRadius: 10,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  content: { flex: 1, minWidth: 0, paddingVertical: space.xs, paddingLeft: space.sm },
});
