/*
 * Provides the menu of a post and the sheets that follow from it: deleting, blocking and
 * reporting. One state value says which sheet is open and for what, so two can't be open together.
 * The caller renders the returned sheets once and calls open or block; onGone tells it when a post
 * was removed, for example to leave its page.
 */
import { useCallback, useState } from 'react';
import { api } from '@/api/api';
import type { CommunityPost } from '@/api/endpoints/people/community';
import { queryClient } from '@/cache/queryClient';
import ReportSheet from '@/community/ReportSheet';
import { communityError } from '@/community/texts/communityError';
import { type CommunityStrings, fill, useCommunityStrings } from '@/community/texts/communityStrings';
import { blockPerson } from '@/people/blockPerson';
import { useToast } from '@/ui/notices/useToast';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { editCommunityPost } from './openPost';
import { type PostMenuItem, PostMenuSheet } from './PostMenuSheet';
import { deletePost, dislikePost } from './postChanges';

type Person = { id: string; name?: string | null; official?: boolean | null };

/**
 * A block can start from a post's menu or from a person alone, so only there is the post optional.
 */
type Opened =
  | { kind: 'menu' | 'deletion' | 'report'; post: CommunityPost }
  | { kind: 'block'; person: Person; post?: CommunityPost };

type PostMenuInput = {
  onGone?: (post: CommunityPost) => void;
};

export function usePostMenu({ onGone }: PostMenuInput = {}) {
  const strings = useCommunityStrings();
  const toast = useToast();
  const [opened, setOpened] = useState<Opened | null>(null);
  // open and block use nothing but the state setter, so they stay the same functions across
  // renders.
  const open = useCallback((post: CommunityPost) => setOpened({ kind: 'menu', post }), []);
  const block = useCallback((person: Person) => setOpened({ kind: 'block', person }), []);
  const close = () => setOpened(null);

  // Deleting and disliking share this path. The post is passed in rather than read from the state,
  // because the sheet may close and clear the state while the request runs.
  const removePost = async (action: typeof deletePost, post: CommunityPost, successText?: string) => {
    try {
      await action(queryClient, post);
    } catch (error) {
      toast.show(communityError(error, strings), 'error');
      // After a failure the post is still there, so onGone must not be called.
      return;
    }
    if (successText) toast.success(successText);
    // Called only after the action has finished, when the cached lists no longer hold the post.
    onGone?.(post);
  };
  const blockConfirmed = async ({ id }: Person, post?: CommunityPost) => {
    try {
      await blockPerson(queryClient, id);
    } catch {
      toast.show(strings.failed, 'error');
      return;
    }
    toast.success(strings.blocked);
    // A block that began with a person alone has no post to report as gone.
    if (post) onGone?.(post);
  };

  const post = opened?.post;
  // Also decides whether the block sheet is visible, so sheet and person can't disagree.
  const person = opened?.kind === 'block' ? opened.person : null;
  const sheets = (
    <>
      <PostMenuSheet
        visible={opened?.kind === 'menu'}
        items={
          post
            ? menuItems(post, strings, {
                // The menu and the next sheet share one state. If the next one were set at once, a
                // later onClose of the menu would clear it again.
                openNext: (next) => afterSheetClose(() => setOpened(next)),
                // Disliking starts right away, without a sheet to confirm it.
                dislike: () => void removePost(dislikePost, post, strings.disliked),
              })
            : []
        }
        onClose={close}
      />
      <ConfirmSheet
        visible={opened?.kind === 'deletion'}
        title={strings.deleteConfirm}
        confirmLabel={strings.delete}
        onClose={close}
        onConfirm={() => post && void removePost(deletePost, post)}
      />
      <ConfirmSheet
        visible={person !== null}
        title={fill(strings.blockConfirm, { name: person?.name })}
        message={strings.blockHint}
        messageLines={3}
        confirmLabel={strings.block}
        onClose={close}
        onConfirm={() => person && void blockConfirmed(person, post)}
      />
      <ReportSheet
        visible={opened?.kind === 'report'}
        about={post?.id}
        onClose={close}
        onSubmit={async (report) => post && api.communityReport({ post_id: post.id }, report)}
      />
    </>
  );
  // sheets is an element, not a component; the caller has to place it in its own output.
  return { open, block, sheets };
}

type MenuActions = { openNext: (next: Opened) => void; dislike: () => void };

/**
 * Chooses the entries by who wrote the post. For somebody else's post with an ordinary author and
 * can_delete set, the order is dislike, report, block, delete.
 */
function menuItems(post: CommunityPost, strings: CommunityStrings, { openNext, dislike }: MenuActions) {
  const { mine, can_delete, author } = post;
  const deletion: PostMenuItem = {
    label: strings.delete,
    icon: 'trash-outline',
    destructive: true,
    // Only opens the confirmation; the request is sent from there.
    onPress: () => openNext({ kind: 'deletion', post }),
  };
  // One's own post offers just editing and deletion, whatever can_delete says.
  if (mine) {
    const edit = () => editCommunityPost(post);
    return [{ label: strings.edit, icon: 'create-outline', onPress: edit } as const, deletion];
  }
  const items: PostMenuItem[] = [
    { label: strings.dislike, icon: 'heart-dislike-outline', onPress: dislike },
    { label: strings.report, icon: 'warning-outline', onPress: () => openNext({ kind: 'report', post }) },
  ];
  // Posts without an author and posts by official accounts can't lead to a block.
  if (author && !author.official) {
    // The post goes along so that onGone can be called for it after the block.
    const block = () => openNext({ kind: 'block', person: author, post });
    items.push({ label: strings.block, icon: 'ban-outline', onPress: block });
  }
  // Lets somebody who didn't write the post delete it, if the server allows that.
  return can_delete ? [...items, deletion] : items;
}
