/*
 * Shows one community post with its comments and the field for writing them. The route parameters
 * select the post, and `SignedInPage` supplies the user. `useComments` provides the rows, the
 * answered comment and the actions, which this page connects to the list, the menus and the
 * comment bar. The head, the rows, the comment menu and the bar all lead to the field through
 * `startWriting`. Until both the post and the stored drafts are there, `PostPending` takes the
 * place of the list and the bar.
 */
import { useLocalSearchParams, useRouter } from 'expo-router';
import { useCallback, useRef } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import type { CommunityComment, CommunityPostDetail } from '@/api/endpoints/people/community';
import type { User } from '@/api/session/session';
import { SignedInPage } from '@/auth/SignedInPage';
import { openCommunityUser } from '@/community/posts/openPost';
import { usePostMenu } from '@/community/posts/usePostMenu';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { text } from '@/lib/readers';
import { asHref } from '@/navigation/openRoutes';
import { useGoBackOr } from '@/navigation/useGoBackOr';
import { Touchable } from '@/ui/controls/Touchable';
import { IconButton } from '@/ui/header/IconButton';
import { PageHeading } from '@/ui/header/PageHeading';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { useColumn } from '@/ui/layout/contentColumn';
import { ListPage } from '@/ui/pages/ListPage';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { screenReaderOnly } from '@/ui/text/ScreenReaderText';
import { Text, type TextInputHandle } from '@/ui/text/Text';
import { renderTextScroll } from '@/ui/text/TextScroll';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { BefriendButton } from './BefriendButton';
import { CommentBar } from './CommentBar';
import { CommentItem } from './CommentItem';
import type { CommentRow } from './commentRows';
import { PostHead } from './PostHead';
import { PostPending } from './PostPending';
import { useCommentMenu } from './useCommentMenu';
import { useComments } from './useComments';

/** After this time the list has drawn all rows above a new comment. */
const DRAWN_MS = 1500;
/**
 * Tells the list to hold the visible rows in place when content above them changes. It is a
 * constant outside the component, so every render passes the same object.
 */
const KEEPS_PLACE = { minIndexForVisible: 0 };

/**
 * The key joins the user and the post, so a change of either mounts a new `PostPage`: its refs and
 * state can't carry over to another post or account. The route parameter `comment=1` makes the
 * field take the focus at the start.
 */
export default function CommunityPostScreen() {
  const { id, comment } = useLocalSearchParams();
  // Without a readable id this is an empty string, for which `postQuery` is disabled.
  const postId = text(id) ?? '';
  return (
    <SignedInPage>
      {(user) => (
        <PostPage key={`${user.id} ${postId}`} user={user} postId={postId} startsWriting={comment === '1'} />
      )}
    </SignedInPage>
  );
}

type PostPageProps = { user: User; postId: string; startsWriting: boolean };

function PostPage({ user, postId, startsWriting }: PostPageProps) {
  const strings = useCommunityStrings();
  const router = useRouter();
  const column = useColumn();
  // Handed to `CommentBar`. It is empty while `PostPending` is shown, hence the `?.` in
  // `startWriting`.
  const input = useRef<TextInputHandle>(null);
  const list = useRef<FlatList<CommentRow>>(null);
  /**
   * True for a moment after sending a comment: the list then scrolls to its end whenever its content grows,
   * because it only estimates the heights of rows that aren't drawn yet.
   */
  const goesToEnd = useRef(false);
  const comments = useComments(user.id, postId);
  const { page, rows, count, setReplyTo } = comments;
  // Null means a comment on the post itself and also clears an earlier reply target. The function
  // has to keep its identity, because `renderItem` depends on it and passes it to every memoized
  // row.
  const startWriting = useCallback(
    (comment: CommunityComment | null) => {
      setReplyTo(comment);
      input.current?.focus();
    },
    [setReplyTo],
  );
  const menu = useCommentMenu({
    // The menu is still open when its item is pressed, so the field gets the focus only after the
    // sheet has closed.
    onReply: (comment) => afterSheetClose(() => startWriting(comment)),
    onRemove: (comment) => void comments.remove(comment),
  });
  // `replace` rather than `push`: the page being left doesn't stay in the history, which matters
  // when its post is gone.
  const leave = useGoBackOr(() =>
    router.replace(asHref({ pathname: '/contacts', params: { tab: 'community' } })),
  );
  const postMenu = usePostMenu({ onGone: leave });
  // Only `open` is taken out, because `useCommentMenu` returns a new object on each render while
  // `open` stays the same. With `menu` itself as a dependency, `renderItem` would change every
  // time.
  const { open: onMenu } = menu;
  const { deletingIds } = comments;
  // A change of `deletingIds` creates a new `renderItem`, which makes the list draw its rows
  // again. The `memo` of `CommentItem` then limits the work to rows whose own props changed.
  const renderItem = useCallback(
    ({ item }: { item: CommentRow }) => (
      <CommentItem
        {...item}
        isDeleting={deletingIds.has(item.comment.id)}
        onReply={startWriting}
        onMenu={onMenu}
      />
    ),
    [startWriting, onMenu, deletingIds],
  );
  // Tells the comment bar whether the comment was sent; null from `comments.send` becomes false.
  const send = async (body: string) => {
    const comment = await comments.send(body);
    // Only a comment that starts a thread appears at the end of the list. An answer is placed in
    // its thread, perhaps far above, so jumping to the end would lead away from it.
    if (comment && !comment.parent_id) {
      goesToEnd.current = true;
      setTimeout(() => {
        goesToEnd.current = false;
      }, DRAWN_MS);
    }
    return comment !== null;
  };

  // The page waits for the stored draft, which also contains the answered comment.
  const hasDrafts = useComposerDraftsReady();
  // Stays undefined while the drafts load, even if the post is already cached. Everything below
  // that needs the post checks this one value.
  const detail = hasDrafts ? page.data : undefined;
  return (
    <ListPage plain>
      <PageHeading style={screenReaderOnly}>{strings.title}</PageHeading>
      <ScreenHeader
        search={detail && <Author detail={detail} />}
        right={
          detail && (
            <>
              <BefriendAuthor detail={detail} />
              <IconButton
                name="ellipsis-horizontal"
                label={strings.more}
                onPress={() => postMenu.open(detail.post)}
              />
            </>
          )
        }
      />
      {detail ? (
        <>
          <FlatList
            ref={list}
            renderScrollComponent={renderTextScroll}
            data={rows}
            keyExtractor={({ comment }) => comment.id}
            renderItem={renderItem}
            ListHeaderComponent={
              <PostHead
                post={detail.post}
                commentCount={count}
                user={user}
                onWriteComment={() => startWriting(null)}
              />
            }
            keyboardShouldPersistTaps="handled"
            keyboardDismissMode={dismissOnDrag}
            maintainVisibleContentPosition={KEEPS_PLACE}
            onContentSizeChange={(_, height) => {
              // The content height lies beyond the last reachable offset, so this aims at the very
              // end: with a content of 3000 in a list 700 high, that offset is 2300. There is no
              // animation because the jump repeats with each growth.
              if (goesToEnd.current) list.current?.scrollToOffset({ offset: height, animated: false });
            }}
            style={styles.fill}
            contentContainerStyle={[column, styles.list]}
          />
          <CommentBar
            post={detail.post}
            count={count}
            replyTo={comments.replyTo}
            input={input}
            autoFocus={startsWriting}
            isSending={comments.isSending}
            onSend={send}
            onWriteComment={() => startWriting(null)}
            onStopWriting={() => setReplyTo(null)}
          />
        </>
      ) : (
        <PostPending page={page} postId={postId} />
      )}
      {menu.sheets}
      {postMenu.sheets}
    </ListPage>
  );
}

/**
 * Goes into the header's `search` slot. A post without an author leaves it empty.
 */
function Author({ detail: { post } }: { detail: CommunityPostDetail }) {
  const { colors } = useTheme();
  const { author } = post;
  if (!author) return null;
  return (
    <Touchable onPress={() => openCommunityUser(author)} style={styles.author}>
      <PersonAvatar name={author.name} avatar={author.avatar} size={32} />
      <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
        {author.name}
      </Text>
    </Touchable>
  );
}

/**
 * Official accounts and missing authors get no button. The relation the server sent comes first;
 * without one, the user's own post gives `self` and any other gives `none`.
 */
function BefriendAuthor({ detail: { post, author: authorState } }: { detail: CommunityPostDetail }) {
  const { author, mine } = post;
  if (!author || author.official) return null;
  return (
    <BefriendButton
      userId={author.id}
      name={author.name}
      relation={authorState?.relation ?? (mine ? 'self' : 'none')}
    />
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  list: { paddingBottom: 16 },
  author: { flex: 1, minWidth: 0, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 10 },
  name: { flexShrink: 1, fontSize: 16, lineHeight: 22, fontWeight: '600' },
});
