/*
 * Draws one chat found by a search: a head that opens the chat's first hit, a line for each shown
 * message, and a button to unfold or fold the rest. `shownHits` decides which lines there are,
 * while the unfolded state lives in the parent, which gets the group's key through `onToggle`. The
 * component is memoised, so it skips renders only while the parent passes the same group, terms
 * and callbacks. Each line works out its own sender, excerpt and marks.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Conversation } from '@/api/records/conversation';
import { formatSearchTime } from '@/i18n/dateLabels';
import { useTranslation } from '@/i18n/translation';
import { Marked } from '@/render/search-text/Marked';
import { centerSearchSnippet, searchTermRanges } from '@/render/search-text/searchSnippets';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type ChatHitGroup, hitTime, shownHits } from './chatHitGroups';

type ChatHitsProps = {
  group: ChatHitGroup;
  terms: readonly string[];
  isUnfolded: boolean;
  onToggle: (key: string) => void;
  /**
   * Gets the group's first hit from the head, but the pressed message's own hit from a line.
   */
  onOpen: (hit: Conversation) => void;
};

/** A chat with the messages in it that were found. */
export const ChatHits = memo(function ChatHits({
  group,
  terms,
  isUnfolded,
  onToggle,
  onOpen,
}: ChatHitsProps) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  // Marked in the title if it doesn't contain the whole query.
  const words = terms.flatMap((typed) => typed.split(' '));
  // With 5 hits that have text, a folded group gives 3 lines and `more` is 2. Unfolded it gives 5
  // lines and `more` is still 2, which keeps the button there for folding again.
  const { lines, more } = shownHits(group, isUnfolded);
  const { isRoutine, isWithFriend } = group;
  // The routine's glyph wins if a group is both a routine and with a friend.
  const glyph = isRoutine ? 'alarm-outline' : isWithFriend ? 'person-outline' : 'chatbubble-outline';
  return (
    <View style={styles.group}>
      <Touchable onPress={() => onOpen(group.hits[0])} style={styles.head}>
        <View style={styles.glyph}>
          <Ionicons name={glyph} size={20} color={colors.textDim} />
        </View>
        <Marked
          numberOfLines={1}
          text={group.title}
          terms={searchTermRanges(group.title, terms).length ? terms : words}
          style={[styles.title, { color: colors.text }]}
        />
        {isWithFriend && <ScreenReaderText>{t('friendProfile.friend')}</ScreenReaderText>}
        <Text numberOfLines={1} style={[font.caption, styles.meta]}>
          {group.meta}
        </Text>
      </Touchable>
      {lines.map((hit, index) => (
        <HitLine
          key={hit.message_id ?? index}
          hit={hit}
          groupTitle={group.title}
          terms={terms}
          onOpen={onOpen}
        />
      ))}
      {more > 0 && (
        <Touchable
          accessibilityState={{ expanded: isUnfolded }}
          onPress={() => onToggle(group.key)}
          style={[styles.line, styles.toggle]}
        >
          <Text style={[styles.toggleText, { color: colors.selected }]}>
            {isUnfolded ? t('search.fewerHits') : t('search.moreHits', { count: more })}
          </Text>
        </Touchable>
      )}
    </View>
  );
});

type HitLineProps = Pick<ChatHitsProps, 'terms' | 'onOpen'> & { hit: Conversation; groupTitle: string };

function HitLine({ hit, groupTitle, terms, onOpen }: HitLineProps) {
  const { i18n } = useTranslation();
  const { colors, font } = useTheme();
  const sender = useSenderName(hit, groupTitle);
  const { excerpt, ranges, terms: hitTerms, snippet } = hit;
  // The hit's own terms go with its excerpt. If the excerpt or the list of terms is empty, the
  // typed terms are marked instead.
  const markedTerms = excerpt && hitTerms?.length ? hitTerms : terms;
  // The ranges are offsets into the uncut excerpt, so they are passed on only if the text is still
  // the same. If a match at 70 is moved to 16, behind an ellipsis and 15 characters, the range
  // [70, 72] no longer fits and the terms alone have to find it.
  const text = centerSearchSnippet(excerpt || snippet || '', markedTerms);
  return (
    <Touchable onPress={() => onOpen(hit)} style={styles.line}>
      <View style={styles.facts}>
        <Text numberOfLines={1} style={[font.caption, styles.sender, { color: colors.text }]}>
          {sender}
        </Text>
        <Text style={font.caption}>{formatSearchTime(hitTime(hit), i18n.language)}</Text>
      </View>
      <Marked
        localize
        numberOfLines={2}
        text={text}
        terms={markedTerms}
        ranges={text === excerpt ? ranges : undefined}
        style={[styles.words, { color: colors.textDim }]}
      />
    </Touchable>
  );
}

function useSenderName({ sender, is_user_message, kind }: Conversation, groupTitle: string): string {
  const { t } = useTranslation();
  const others = kind === 'room' ? 'friend' : 'assistant';
  // An empty role counts as missing. Then `is_user_message` decides, and for messages by others
  // the kind of chat does.
  const role = sender?.role || (is_user_message ? 'user' : others);
  if (role === 'user') return t('search.you');
  // A name of only spaces counts as none. A friend is then called by the chat's title, anyone else
  // by the general name for the AI.
  return sender?.name?.trim() || (role === 'friend' ? groupTitle : t('search.ai'));
}

/**
 * The glyph's width plus the gap in the head, so that the lines start under the title. The 20 has
 * to change together with `styles.glyph` and the icon's size.
 */
const INDENT = 20 + space.md;

const styles = StyleSheet.create({
  group: { paddingVertical: space.xs },
  head: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    paddingHorizontal: space.lg,
    outlineOffset: -2,
  },
  glyph: { width: 20 },
  title: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '600' },
  meta: { flexShrink: 0 },
  line: {
    minHeight: 44,
    gap: 2,
    paddingVertical: 6,
    paddingLeft: space.lg + INDENT,
    paddingRight: space.lg,
    outlineOffset: -2,
  },
  facts: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  sender: { flexShrink: 1, fontWeight: '600' },
  words: { fontSize: 14, lineHeight: 20 },
  toggle: { justifyContent: 'center' },
  toggleText: { fontSize: 14, lineHeight: 20 },
});
