import { memo } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import type { CommunityComment } from '@/api/endpoints/people/community';
import { openCommunityUser } from '@/community/posts/openPost';
import { fill, useCommunityStrings } from '@/community/texts/communityStrings';
import { postTime } from '@/community/texts/postTimes';
import { longPressAsync } from '@/platform/screen/haptics';
import { PressArea } from '@/ui/controls/PressArea';
import { Touchable } from '@/ui/controls/Touchable';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { anchorFromEvent, type MenuAnchor } from '@/ui/menu/menuPlacement';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { CommentRow } from './commentRows';

const HELD_MS = 350;

type CommentItemProps = CommentRow & {
  onAnswer: (comment: CommunityComment) => void;
  onMenu: (comment: CommunityComment, anchor: MenuAnchor | null) => void;
};

/** One comment. A tap answers it, a long press opens its menu. */
export const CommentItem = memo(function CommentItem(props: CommentItemProps) {
  const { comment, reply, replyName, onAnswer, onMenu } = props;
  const strings = useCommunityStrings();
  const { colors } = useTheme();
  const { author, body, created_at } = comment;
  const name = author?.name ?? '';
  const presses = {
    delayLongPress: HELD_MS,
    onPress: () => onAnswer(comment),
    onLongPress: (event: GestureResponderEvent) => {
      void longPressAsync();
      onMenu(comment, anchorFromEvent(event));
    },
  };
  return (
    <PressArea
      {...presses}
      accessible={false}
      tabIndex={-1}
      style={({ pressed }) => [styles.row, reply && styles.reply, pressed && styles.pressed]}
    >
      <Touchable
        rippleBorderless
        hitSlop={6}
        accessibilityLabel={name}
        onPress={() => author && openCommunityUser(author)}
        style={styles.avatar}
      >
        <PersonAvatar name={name} avatar={author?.avatar} size={reply ? 24 : 32} />
      </Touchable>
      <View style={styles.words}>
        <Touchable {...presses} rippleColor="transparent">
          <Text numberOfLines={1} style={[styles.name, { color: colors.textDim }]}>
            {name}
          </Text>
          <Text style={[styles.body, { color: colors.text }]}>
            {replyName && (
              <Text style={{ color: colors.textDim }}>{fill(strings.replyLead, { name: replyName })}</Text>
            )}
            {body}
          </Text>
        </Touchable>
        <View style={styles.foot}>
          <Text style={[styles.small, { color: colors.textDim }]}>{postTime(created_at, strings)}</Text>
          <Touchable {...presses} rippleBorderless hitSlop={{ top: 8, bottom: 8, left: 8, right: 16 }}>
            <Text style={[styles.small, styles.answer, { color: colors.textDim }]}>{strings.reply}</Text>
          </Touchable>
        </View>
      </View>
    </PressArea>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 10, paddingLeft: 16, paddingRight: 16, paddingVertical: 8 },
  reply: { paddingLeft: 58 },
  pressed: { opacity: 0.7 },
  avatar: { alignSelf: 'flex-start', marginTop: 2, borderRadius: 16 },
  words: { flex: 1, minWidth: 0 },
  name: { fontSize: 13, lineHeight: 18 },
  body: { marginTop: 1, fontSize: 15, lineHeight: 22 },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 14, marginTop: 4 },
  small: { fontSize: 12, lineHeight: 16 },
  answer: { fontWeight: '600' },
});
