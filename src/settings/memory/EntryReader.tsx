/*
 * Shows a memory entry line by line, with a bar below it where the user can ask for a change in
 * their own words. It holds neither the request nor the progress of an action; both come from the
 * parent, which also carries out the actions. The title, lines and date are worked out by helpers
 * from the entry, and parts that turn out empty are left out.
 */
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { ExactText } from '@/render/ExactText';
import { PillButton } from '@/ui/controls/PillButton';
import { Touchable } from '@/ui/controls/Touchable';
import { useFocusRing } from '@/ui/forms/useFocusRing';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import { useColumn } from '@/ui/layout/contentColumn';
import { Text, TextInput } from '@/ui/text/Text';
import { TextScroll } from '@/ui/text/TextScroll';
import { useTheme } from '@/ui/theme/ThemeProvider';
import {
  beginsWithNumber,
  entryDate,
  entryEmptyText,
  longTitle,
  type MemoryEntry,
  memoryLines,
} from './memoryRecords';

/**
 * Applied by the input, so a longer request can't be typed.
 */
const MAX_REQUEST_LENGTH = 1000;

type EntryReaderProps = {
  /**
   * Blocks deleting and sending, but the request can still be edited.
   */
  entry: MemoryEntry;
  busy: boolean;
  /**
   * Locks the request field and shows the send button as loading. It has no effect on the delete
   * button, so a parent that wants to prevent deletion during a revision must set `busy` as well.
   */
  revising: boolean;
  /** What the assistant should change in the entry. */
  request: string;
  onChangeRequest: (request: string) => void;
  /**
   * Passes no text, because the parent already holds the request from `onChangeRequest`.
   */
  onRevise: () => void;
  onDelete: () => void;
};

/**
 * The props not taken out here go on to `ReviseBar` as they are; `busy` is needed in both places
 * and is passed separately.
 */
export function EntryReader({ entry, busy, onDelete, ...reviseProps }: EntryReaderProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const column = useColumn();
  // Without any lines, a text about the empty entry takes the place of the list, and there is no
  // delete button. A line that begins with a number gets no bullet, since it would otherwise be
  // marked twice. Bullets are hidden from screen readers.
  const lines = memoryLines(entry);
  // For the date and the title, an empty string means that there is nothing to show.
  const date = entryDate(entry);
  const title = longTitle(entry);
  return (
    <View style={[styles.fill, column]}>
      <TextScroll style={styles.fill} contentContainerStyle={styles.body} keyboardShouldPersistTaps="handled">
        {title !== '' && (
          <ExactText style={[styles.text, styles.title, { color: colors.text }]}>{title}</ExactText>
        )}
        {lines.map((line, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: lines may be equal, and have no state
          <View key={index} style={styles.item}>
            {!beginsWithNumber(line) && (
              <Text aria-hidden style={[styles.text, { color: colors.textDim }]}>
                •
              </Text>
            )}
            <ExactText style={[styles.text, styles.itemText, { color: colors.text }]}>{line}</ExactText>
          </View>
        ))}
        {lines.length === 0 && (
          <Text style={[styles.text, { color: colors.textDim }]}>{entryEmptyText(entry, t)}</Text>
        )}
        {date !== '' && (
          <Text style={[styles.date, { color: colors.textDim }]}>{t('memory.updated', { date })}</Text>
        )}
        {lines.length > 0 && (
          <Touchable
            accessibilityState={{ disabled: busy }}
            disabled={busy}
            onPress={onDelete}
            style={styles.delete}
          >
            <Text style={[styles.deleteLabel, { color: colors.danger }]}>{t('memory.delete')}</Text>
          </Touchable>
        )}
      </TextScroll>
      <ReviseBar busy={busy} {...reviseProps} />
    </View>
  );
}

/**
 * Derived from the reader's props, so that the types of the two components can't drift apart.
 */
type ReviseBarProps = Pick<
  EntryReaderProps,
  'busy' | 'revising' | 'request' | 'onChangeRequest' | 'onRevise'
>;

/**
 * A request made up of spaces counts as empty and keeps the send button disabled. Trimming serves
 * this check alone; the parent keeps the text as typed.
 */
function ReviseBar({ busy, revising, request, onChangeRequest, onRevise }: ReviseBarProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  // With the keyboard down, the bar adds the bottom inset to its own 12: an inset of 34 gives a
  // padding of 46. With the keyboard up, 12 remain.
  const keyboardUp = useKeyboardVisible();
  // `ring` stands last in the field's style list so that it overrides the normal border while both
  // set the same property.
  const { ring, listeners } = useFocusRing();
  return (
    <View
      style={[styles.bar, { borderTopColor: colors.border, paddingBottom: 12 + (keyboardUp ? 0 : bottom) }]}
    >
      <TextInput
        {...listeners}
        multiline
        value={request}
        onChangeText={onChangeRequest}
        editable={!revising}
        maxLength={MAX_REQUEST_LENGTH}
        placeholder={t('memory.revisePlaceholder')}
        placeholderTextColor={colors.textFaint}
        accessibilityLabel={t('memory.revisePlaceholder')}
        style={[
          styles.field,
          { color: colors.text, backgroundColor: colors.surface, borderColor: colors.borderHi },
          ring,
        ]}
      />
      <PillButton
        primary
        label={t('memory.reviseSend')}
        loading={revising}
        disabled={busy || !request.trim()}
        onPress={onRevise}
        style={styles.send}
      />
    </View>
  );
}

/**
 * The request field starts at about one line (22 plus twice 10 of padding is 42, raised to 44) and
 * stops growing at 140, a little over five lines. `flex: 1` with `minWidth: 0` lets long text wrap
 * beside the bullet or button instead of pushing it out.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  body: { paddingHorizontal: 20, paddingTop: 12, paddingBottom: 24, gap: 8 },
  item: { flexDirection: 'row', gap: 10 },
  itemText: { flex: 1, minWidth: 0 },
  text: { fontSize: 16, lineHeight: 25 },
  title: { fontWeight: '600' },
  date: { marginTop: 8, fontSize: 12, lineHeight: 16 },
  delete: { minHeight: 44, alignSelf: 'flex-start', justifyContent: 'center', paddingRight: 16 },
  deleteLabel: { fontSize: 16 },
  bar: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: 8,
    paddingHorizontal: 16,
    paddingTop: 12,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  field: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    maxHeight: 140,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: 20,
    fontSize: 16,
    lineHeight: 22,
  },
  send: { marginBottom: 4 },
});
