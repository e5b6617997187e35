/*
 * Draws one community post: author, time, menu button, headline, caption, media and a row of
 * actions. A press on the free area or on the media opens the post, while the avatar and the name
 * open the author. The card keeps no state of its own: it shows what the post holds and passes
 * presses to useCommunityActions or, for the menu, to the caller. The same content serves as a row
 * between lines or as a card with a background.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CommunityPost } from '@/api/endpoints/people/community';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { postTime } from '@/i18n/dateLabels';
import { PressArea } from '@/ui/controls/PressArea';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { pageCard } from '@/ui/theme/themeStyles';
import { CountAction } from './CountAction';
import PostMedia from './media/PostMedia';
import { useCommunityActions } from './useCommunityActions';

type PostCardProps = {
  post: CommunityPost;
  /**
   * Receives the post, so that one function can serve a whole list of cards.
   */
  onMenu: (post: CommunityPost) => void;
  showAuthor?: boolean;
  /** With a background and round corners, instead of a row between lines. */
  card?: boolean;
};

/**
 * memo skips a render while the props are shallowly equal. A caller that passes a new onMenu
 * function on each of its own renders loses this, and its cards all render again.
 */
export default memo(function PostCard({ post, onMenu, showAuthor = true, card = false }: PostCardProps) {
  const strings = useCommunityStrings();
  const { colors } = useTheme();
  const { openPost, openUser } = useCommunityActions();
  // An empty headline or caption is turned into false before it is tested in the JSX, because
  // React Native doesn't accept a bare string outside of a Text.
  const { author, headline, caption } = post;
  // Shared by the surrounding area and PostMedia. Without this handler, a tap on the picture would
  // call openTarget instead of openPost.
  const open = () => openPost(post.id);
  // The author can be missing; a press then does nothing.
  const openAuthor = () => author && openUser(author);
  // Without an author, the avatar, its spoken label and the name line get an empty text instead of
  // failing.
  const name = author?.name ?? '';
  return (
    // Screen readers and keyboards skip this area, because the buttons inside do the same.
    <PressArea
      accessible={false}
      tabIndex={-1}
      onPress={open}
      style={({ pressed }) => [
        styles.post,
        card ? [styles.card, pageCard(colors)] : styles.row,
        pressed && styles.pressed,
      ]}
    >
      {showAuthor && (
        <Touchable accessibilityLabel={name} onPress={openAuthor} style={styles.avatar}>
          <PersonAvatar name={name} avatar={author?.avatar} size={40} />
        </Touchable>
      )}
      <View style={styles.content}>
        <View style={styles.head}>
          <View style={styles.author}>
            {showAuthor && (
              <Touchable onPress={openAuthor} hitSlop={{ top: 10, bottom: 10 }} style={styles.name}>
                <Text numberOfLines={1} style={[styles.nameText, { color: colors.text }]}>
                  {name}
                </Text>
              </Touchable>
            )}
          </View>
          <Text numberOfLines={1} style={[styles.time, { color: colors.textDim }]}>
            {postTime(post.created_at, strings)}
          </Text>
          <Touchable
            accessibilityLabel={strings.more}
            rippleBorderless
            hitSlop={10}
            onPress={() => onMenu(post)}
            style={styles.more}
          >
            <Ionicons name="ellipsis-horizontal" size={18} color={colors.textDim} />
          </Touchable>
        </View>
        {!!headline && (
          <Text numberOfLines={2} style={[styles.headline, { color: colors.text }]}>
            {headline}
          </Text>
        )}
        {!!caption && (
          <Text numberOfLines={4} style={[styles.caption, { color: colors.text }]}>
            {caption}
          </Text>
        )}
        <View style={styles.media}>
          <PostMedia post={post} onPress={open} />
        </View>
        <Actions post={post} />
      </View>
    </PressArea>
  );
});

/**
 * The row below the media. It takes its handlers from the hook itself, so the card passes nothing
 * but the post.
 */
function Actions({ post }: { post: CommunityPost }) {
  const strings = useCommunityStrings();
  const { colors } = useTheme();
  const { toggleLike, openPost, askAbout } = useCommunityActions();
  // These fields may be missing: liked then counts as not liked. A comment_count of 0 or none
  // opens the post with startsComment set to true, while a count of 3 passes false.
  const { liked, like_count, comment_count } = post;
  return (
    <View style={styles.actions}>
      <CountAction
        icon={liked ? 'thumbs-up' : 'thumbs-up-outline'}
        label={strings.like}
        count={like_count}
        selected={Boolean(liked)}
        onPress={() => toggleLike(post)}
      />
      <CountAction
        icon="chatbubble-ellipses-outline"
        label={strings.comment}
        count={comment_count}
        onPress={() => openPost(post.id, { startsComment: !comment_count })}
      />
      <Touchable rippleBorderless onPress={() => askAbout(post)} style={styles.ask}>
        <Ionicons name="add-circle-outline" size={18} color={colors.textDim} />
        <Text style={[styles.askText, { color: colors.textDim }]}>{strings.askAI}</Text>
      </Touchable>
    </View>
  );
}

/**
 * In a row, the padding of 16, the avatar of 40 and the gap of 10 add up to 66, which PostList
 * repeats as the inset of its separators; change them together. The author box takes the free
 * width even when it is empty, which keeps the time and the menu button at the right edge.
 */
const styles = StyleSheet.create({
  post: { flexDirection: 'row', gap: 10 },
  card: { marginBottom: 12, padding: 14, paddingBottom: 4, borderRadius: radius.xl },
  row: { paddingHorizontal: 16, paddingTop: 14, paddingBottom: 4 },
  pressed: { opacity: 0.85 },
  avatar: { alignSelf: 'flex-start', borderRadius: 20 },
  content: { flex: 1, minWidth: 0 },
  head: { minHeight: 24, flexDirection: 'row', alignItems: 'flex-start', gap: 8, marginBottom: 4 },
  author: { flex: 1, minWidth: 0, alignItems: 'flex-start' },
  name: { maxWidth: '100%' },
  nameText: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  time: { flexShrink: 0, fontSize: 12, lineHeight: 20 },
  more: { width: 24, height: 20, alignItems: 'center', justifyContent: 'center' },
  headline: { marginTop: 2, fontSize: 16, lineHeight: 22, fontWeight: '600' },
  caption: { marginTop: 2, fontSize: 15, lineHeight: 22 },
  media: { marginTop: 10 },
  actions: { height: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  ask: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6 },
  askText: { fontSize: 13, lineHeight: 18 },
});
