/*
 * Draws one comment: an avatar that opens its author, and beside it a pressable area with name,
 * text and time. A press on the words hands the whole comment to `onReply`, and the menu request
 * goes to `onMenu` together with its anchor. The row keeps no state of its own: whether it is an
 * answer, whom it addresses and whether it is being deleted all arrive as props.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CommunityComment } from '@/api/endpoints/people/community';
import { openCommunityUser } from '@/community/posts/openPost';
import { fill, useCommunityStrings } from '@/community/texts/communityStrings';
import { postTime } from '@/i18n/dateLabels';
import { Touchable } from '@/ui/controls/Touchable';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { MenuRow } from '@/ui/menu/MenuRow';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { CommentRow } from './commentRows';

/**
 * The fields of a `CommentRow` are separate props here. `threadRows` builds new row objects on
 * every call, so one `row` prop would differ each time, while `comment`, `isReply` and `replyName`
 * can stay equal.
 */
type CommentItemProps = CommentRow & {
  isDeleting: boolean;
  onReply: (comment: CommunityComment) => void;
  onMenu: (comment: CommunityComment, anchor: MenuAnchor) => void;
};

/**
 * `memo` compares the props shallowly, so it only spares a redraw while the parent passes the same
 * `onReply` and `onMenu` functions.
 */
export const CommentItem = memo(function CommentItem(props: CommentItemProps) {
  const { comment, isReply, replyName, isDeleting, onReply, onMenu } = props;
  const strings = useCommunityStrings();
  const { colors } = useTheme();
  const { author, body, created_at } = comment;
  // A comment can lack its author. The name is then empty, and a press on the avatar does nothing
  // because the handler checks `author` first.
  const name = author?.name ?? '';
  const small = [styles.small, { color: colors.textDim }];
  return (
    <View style={[styles.row, isReply && styles.reply, isDeleting && styles.deleting]}>
      <Touchable
        rippleBorderless
        hitSlop={6}
        accessibilityLabel={name}
        onPress={() => author && openCommunityUser(author)}
        style={styles.avatar}
      >
        <PersonAvatar name={name} avatar={author?.avatar} size={isReply ? 24 : 32} />
      </Touchable>
      <View style={styles.words}>
        <MenuRow
          onPress={() => onReply(comment)}
          onMenu={(anchor) => onMenu(comment, anchor)}
          style={styles.area}
        >
          <Text numberOfLines={1} style={[styles.name, { color: colors.textDim }]}>
            {name}
          </Text>
          <Text style={[styles.body, { color: colors.text }]}>
            {replyName && (
              <Text style={{ color: colors.textDim }}>{fill(strings.replyLead, { name: replyName })}</Text>
            )}
            {body}
          </Text>
          <View style={styles.foot}>
            <Text style={small}>{postTime(created_at, strings)}</Text>
            <Text style={[small, styles.answer]}>{strings.reply}</Text>
          </View>
        </MenuRow>
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 2, paddingLeft: 16, paddingRight: 8 },
  reply: { paddingLeft: 58 },
  deleting: { opacity: 0.4 },
  avatar: { alignSelf: 'flex-start', marginTop: 10, borderRadius: 16 },
  words: { flex: 1, minWidth: 0 },
  area: { paddingHorizontal: 8, paddingVertical: 8, borderRadius: radius.sm },
  name: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  body: { marginTop: 1, fontSize: 15, lineHeight: 22 },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 14, marginTop: 4 },
  small: { fontSize: 12, lineHeight: 16 },
  answer: { fontWeight: '600' },
});
