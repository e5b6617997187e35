/*
 * Renders the bar at the bottom of a post, in which the user writes a comment or a reply. The text
 * lives in a kept draft, not in component state, so each change is stored and `send` clears it
 * only after `onSend` has reported success. Focus or text decides what stands beside the field:
 * the send button, or the actions for liking, commenting and asking the assistant. The parent owns
 * `replyTo` and the input's ref, and learns through callbacks when writing starts over or stops.
 */
import { type RefObject, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { CommunityComment, CommunityPost } from '@/api/endpoints/people/community';
import { CountAction } from '@/community/posts/CountAction';
import { useCommunityActions } from '@/community/posts/useCommunityActions';
import { fill, useCommunityStrings } from '@/community/texts/communityStrings';
import { ReplyingToLine } from '@/composer/controls/ReplyingToLine';
import { useKeptText } from '@/composer/drafts/useKeptText';
import { ComposerTextInput } from '@/composer/input/ComposerTextInput';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { useFocusRing } from '@/ui/forms/useFocusRing';
import { useHoldAppUpdates } from '@/ui/forms/useHoldAppUpdates';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import { useColumn, useContentWidth } from '@/ui/layout/contentColumn';
import { Text, type TextInputHandle } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useFontFactor } from '@/ui/theme/useFontFactor';
import { commentDraft, keepReplyTo } from './commentDrafts';

const MAX_LENGTH = 500;
/**
 * Used above the bar's content and as the least space below it.
 */
const GAP = 8;
/** Left and right together. */
const FIELD_PADDING = 18;
/** On narrower pages, the button that asks the assistant has no icon. */
const MIN_WIDTH_FOR_ICON = 400;

type CommentBarProps = {
  post: CommunityPost;
  /**
   * The comment button shows this number, which is handed in separately, while the likes are read
   * from `post`.
   */
  count: number;
  /** Null for a comment on the post itself. */
  replyTo: CommunityComment | null;
  /**
   * Belongs to the parent. The bar uses it to take the focus away after sending.
   */
  input: RefObject<TextInputHandle | null>;
  autoFocus: boolean;
  isSending: boolean;
  /**
   * Gets the text as typed, with any spaces around it. If it resolves to false, the text stays in
   * the field and in the draft.
   */
  onSend: (text: string) => Promise<boolean>;
  /** Starts a comment on the post itself, also in place of a reply. */
  onWriteComment: () => void;
  /** The field has lost the focus without a text. */
  onStopWriting: () => void;
};

export function CommentBar(props: CommentBarProps) {
  const { post, replyTo, input, autoFocus, isSending, onSend, onStopWriting } = props;
  const strings = useCommunityStrings();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const column = useColumn();
  // The keyboard covers the bottom inset, so `GAP` is enough while it is up. Otherwise the larger
  // value counts: an inset of 34 gives 34, an inset of 0 gives 8.
  const isKeyboardUp = useKeyboardVisible();
  // The draft is named after the post alone, so a comment and a reply on the same post share one
  // text. Cancelling a reply therefore keeps what was typed.
  const [typed, keep] = useKeptText(commentDraft(post.id));
  const text = typed ?? '';
  // Keeps the send button in place, though disabled, while the focused field is still empty.
  const [isFocused, setFocused] = useState(false);
  // Rounded up, so that the text isn't cut by a fraction: a measured 120.3 becomes 121, and the
  // field gets a minimum width of 121 + 18 = 139. If the other controls leave less than that, the
  // bar wraps.
  const [placeholderWidth, setPlaceholderWidth] = useState(0);
  // Spaces alone don't count as a text that an app update could destroy.
  useHoldAppUpdates(text.trim() !== '');
  const { ring, listeners } = useFocusRing({
    onFocus: () => setFocused(true),
    onBlur: () => {
      setFocused(false);
      // With a text in the field, the parent isn't told, so a reply keeps its target while the
      // user looks elsewhere.
      if (!text.trim()) onStopWriting();
    },
  });
  // Serves as the placeholder, the accessibility label and the line that names the person
  // answered, so the three agree.
  const placeholder = replyTo
    ? fill(strings.replyTo, { name: replyTo.author?.name })
    : strings.commentPlaceholder;
  const send = async () => {
    if (!(await onSend(text))) return;
    keep(null);
    input.current?.blur();
  };
  return (
    <View style={[styles.edge, { borderTopColor: colors.border, backgroundColor: colors.bg }]}>
      <View style={[styles.bar, column, { paddingBottom: isKeyboardUp ? GAP : Math.max(bottom, GAP) }]}>
        {replyTo && text !== '' && (
          // Says who is answered, because the typed text hides the placeholder.
          <ReplyingToLine onCancel={props.onWriteComment} style={styles.answered}>
            {placeholder}
          </ReplyingToLine>
        )}
        {/* Invisible. Measures the placeholder, for which the field must have room. */}
        <Text
          aria-hidden
          numberOfLines={1}
          onLayout={({ nativeEvent }) => setPlaceholderWidth(Math.ceil(nativeEvent.layout.width))}
          style={styles.measured}
        >
          {strings.commentPlaceholder}
        </Text>
        <View style={[styles.field, { minWidth: placeholderWidth + FIELD_PADDING }]}>
          <ComposerTextInput
            {...listeners}
            ref={input}
            autoFocus={autoFocus}
            value={text}
            onChangeText={(written) => {
              keep(written);
              // Stored with each change, so that the kept text and the comment it answers stay
              // together. Null marks a comment on the post itself.
              keepReplyTo(post.id, replyTo);
            }}
            onSubmit={() => void send()}
            editable={!isSending}
            maxLength={MAX_LENGTH}
            accessibilityLabel={placeholder}
            style={[styles.input, { backgroundColor: colors.surfaceAlt, color: colors.text }, ring]}
          />
          {text === '' && (
            // The input's own placeholder would wrap into several lines.
            <Text aria-hidden numberOfLines={1} style={[styles.placeholder, { color: colors.textDim }]}>
              {placeholder}
            </Text>
          )}
        </View>
        {isFocused || text.trim() ? (
          <SendButton isSending={isSending} disabled={!text.trim()} onPress={() => void send()} />
        ) : (
          <Actions {...props} />
        )}
      </View>
    </View>
  );
}

type SendButtonProps = { isSending: boolean; disabled: boolean; onPress: () => void };

/**
 * Sends what is in the field, and shows a spinner while that is under way.
 */
function SendButton({ isSending, disabled, onPress }: SendButtonProps) {
  const { send } = useCommunityStrings();
  const { colors } = useTheme();
  // Also blocked while sending, so that a second tap can't send the same text twice.
  const isDisabled = disabled || isSending;
  return (
    <Touchable
      rippleBorderless
      hitSlop={4}
      accessibilityLabel={send}
      accessibilityState={{ disabled: isDisabled, busy: isSending }}
      disabled={isDisabled}
      onPress={onPress}
      style={[styles.send, { backgroundColor: colors.ink }, isDisabled && styles.off]}
    >
      {isSending ? (
        <Spinner color={colors.onInk} />
      ) : (
        <Ionicons name="arrow-up" size={20} color={colors.onInk} />
      )}
    </Touchable>
  );
}

/**
 * Stands beside the field while it has neither focus nor text. It takes the props of the whole
 * bar, but needs only the post, the count and the callback for writing.
 */
function Actions({ post, count, onWriteComment }: CommentBarProps) {
  const strings = useCommunityStrings();
  const { colors } = useTheme();
  const { toggleLike, askAbout } = useCommunityActions();
  // Larger fonts need more room, so the limit grows with them: at a factor of 1.5 the icon needs a
  // width of 600 instead of 400.
  const hasRoom = useContentWidth() >= MIN_WIDTH_FOR_ICON * useFontFactor();
  return (
    <View style={styles.actions}>
      <CountAction
        icon={post.liked ? 'thumbs-up' : 'thumbs-up-outline'}
        label={strings.like}
        count={post.like_count}
        selected={Boolean(post.liked)}
        onPress={() => toggleLike(post)}
      />
      <CountAction
        icon="chatbubble-ellipses-outline"
        label={strings.comment}
        count={count}
        onPress={onWriteComment}
      />
      <Touchable
        hitSlop={{ top: 4, bottom: 4 }}
        onPress={() => askAbout(post)}
        style={[styles.ask, { backgroundColor: colors.accentSoft }]}
      >
        {hasRoom && <Ionicons name="add-circle-outline" size={16} color={colors.text} />}
        <Text numberOfLines={1} style={[styles.askText, { color: colors.text }]}>
          {strings.askAI}
        </Text>
      </Touchable>
    </View>
  );
}

/**
 * Some of these numbers depend on each other. The placeholder lies over the input, so its `top`
 * and `left` repeat the input's padding of 9 and 12, and its font and line height must match too,
 * as must those of the measured text. One line of 22 with 9 above and below makes the input's
 * minimum height of 40. The send button, 36 high with 2 below, is centred beside a single line and
 * stays at the bottom as the field grows.
 */
const styles = StyleSheet.create({
  answered: { width: '100%', paddingHorizontal: 12 },
  edge: { borderTopWidth: StyleSheet.hairlineWidth },
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-end',
    columnGap: 10,
    rowGap: 4,
    paddingHorizontal: 16,
    paddingTop: GAP,
  },
  field: { flex: 1 },
  measured: { position: 'absolute', opacity: 0, fontSize: 15, lineHeight: 22, pointerEvents: 'none' },
  placeholder: {
    position: 'absolute',
    top: 9,
    left: 12,
    right: 4,
    fontSize: 15,
    lineHeight: 22,
    pointerEvents: 'none',
  },
  input: {
    minHeight: 40,
    maxHeight: 120,
    paddingHorizontal: 12,
    paddingVertical: 9,
    borderRadius: 20,
    fontSize: 15,
    lineHeight: 22,
    textAlignVertical: 'center',
  },
  send: {
    width: 36,
    height: 36,
    marginBottom: 2,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
  },
  off: { opacity: 0.35 },
  actions: {
    flexShrink: 1,
    minHeight: 40,
    marginLeft: 'auto',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
  },
  ask: {
    flexShrink: 1,
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    borderRadius: 18,
  },
  askText: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '500' },
});
