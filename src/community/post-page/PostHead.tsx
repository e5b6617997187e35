/*
 * Draws what stands above the comments of a post: its media, texts and date, then the heading of
 * the comments and a row that invites the user to write one. That row only looks like a text
 * field: a press on it calls `onWriteComment`, and the real field is elsewhere on the page.
 * `PostPage` passes this as the header of its list, so it scrolls along with the comments.
 */
import { StyleSheet, View } from 'react-native';
import type { CommunityPost } from '@/api/endpoints/people/community';
import type { User } from '@/api/session/session';
import PostMedia from '@/community/posts/media/PostMedia';
import { fill, useCommunityStrings } from '@/community/texts/communityStrings';
import { postDate } from '@/i18n/dateLabels';
import { useUiLanguage } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type PostHeadProps = {
  post: CommunityPost;
  /**
   * Selects the heading: 3 fills the number into `commentsCount`, while 0 shows the plain
   * `comments` text without a number.
   */
  commentCount: number;
  /**
   * The person who would write the comment, not the author of the post. Without a name, the avatar
   * gets the email instead.
   */
  user: User;
  onWriteComment: () => void;
};

/**
 * The `!!` before `headline` and `caption` turns an empty string into false. Otherwise the string
 * itself would become a child of the `View`, and React Native accepts strings only inside `Text`.
 */
export function PostHead({ post, commentCount, user, onWriteComment }: PostHeadProps) {
  const strings = useCommunityStrings();
  const { colors } = useTheme();
  const { headline, caption, created_at } = post;
  return (
    <>
      <PostMedia post={post} variant="page" />
      <View style={styles.texts}>
        {!!headline && (
          <Text selectable accessibilityRole="header" style={[styles.headline, { color: colors.text }]}>
            {headline}
          </Text>
        )}
        {!!caption && (
          <Text selectable style={[styles.caption, { color: colors.text }]}>
            {caption}
          </Text>
        )}
        <Text style={[styles.date, { color: colors.textDim }]}>{postDate(created_at, useUiLanguage())}</Text>
      </View>
      <View style={[styles.line, { backgroundColor: colors.border }]} />
      <Text accessibilityRole="header" aria-level={2} style={[styles.section, { color: colors.text }]}>
        {commentCount > 0 ? fill(strings.commentsCount, { n: commentCount }) : strings.comments}
      </Text>
      <Touchable onPress={onWriteComment} rippleColor="transparent" style={styles.invitation}>
        <PersonAvatar name={user.name || user.email} avatar={user.avatar} size={32} />
        <View style={[styles.pill, { backgroundColor: colors.surfaceAlt }]}>
          <Text numberOfLines={1} style={[styles.invite, { color: colors.textDim }]}>
            {strings.commentInvite}
          </Text>
        </View>
      </Touchable>
    </>
  );
}

/**
 * The pill's radius of 18 is half its minimum height of 36, which makes its ends half circles.
 */
const styles = StyleSheet.create({
  texts: { gap: 6, paddingHorizontal: 16, paddingTop: 14, paddingBottom: 14 },
  headline: { fontSize: 20, lineHeight: 27, fontWeight: '600' },
  caption: { fontSize: 16, lineHeight: 25 },
  date: { marginTop: 2, fontSize: 12, lineHeight: 16 },
  line: { height: StyleSheet.hairlineWidth, marginHorizontal: 16 },
  section: { paddingHorizontal: 16, paddingTop: 16, fontSize: 16, lineHeight: 22, fontWeight: '600' },
  invitation: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 16,
    paddingVertical: 12,
  },
  pill: {
    flex: 1,
    minWidth: 0,
    minHeight: 36,
    justifyContent: 'center',
    paddingHorizontal: 14,
    borderRadius: 18,
  },
  invite: { fontSize: 14, lineHeight: 20 },
});
