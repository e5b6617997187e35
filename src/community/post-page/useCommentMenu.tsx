/*
 * Runs the menu of a comment and the two sheets it leads to, the deletion prompt and the report. A
 * single state holds both the open sheet and its comment, so no two of them are visible at once.
 * The caller passes `open` to its rows and has to render `sheets` itself.
 */
import { useCallback, useState } from 'react';
import { api } from '@/api/api';
import type { CommunityComment } from '@/api/endpoints/people/community';
import ReportSheet from '@/community/ReportSheet';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { type MenuItem, SheetMenu } from '@/ui/menu/SheetMenu';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

/**
 * Counted in code points, as the text is spread into an array before it is cut. Slicing the string
 * directly could split an emoji in half.
 */
const MAX_QUOTE_LENGTH = 80;

type OpenedSheet = {
  kind: 'menu' | 'deletion' | 'report';
  comment: CommunityComment;
  /**
   * Set only for the menu; the other two sheets open without an anchor.
   */
  anchor?: MenuAnchor;
};

type CommentMenuInput = {
  onReply: (comment: CommunityComment) => void;
  onRemove: (comment: CommunityComment) => void;
};

export function useCommentMenu({ onReply, onRemove }: CommentMenuInput) {
  const strings = useCommunityStrings();
  const [opened, setOpened] = useState<OpenedSheet | null>(null);
  // Keeps its identity across renders, which the memoized comment rows rely on.
  const open = useCallback(
    (comment: CommunityComment, anchor: MenuAnchor) => setOpened({ kind: 'menu', comment, anchor }),
    [],
  );
  const close = () => setOpened(null);
  // Waits until the menu has closed before the next sheet opens. The comment is passed as an
  // argument because `close` sets `opened` to null.
  const openSheet = (kind: OpenedSheet['kind'], comment: CommunityComment) =>
    afterSheetClose(() => setOpened({ kind, comment }));

  const comment = opened?.comment;
  const items: MenuItem[] = [];
  if (comment) {
    items.push({ label: strings.reply, icon: 'arrow-undo-outline', onPress: () => onReply(comment) });
    // Deleting depends on `can_delete`, not on `mine`, so someone else's comment can offer both
    // deletion and reporting.
    if (comment.can_delete)
      items.push({
        label: strings.delete,
        icon: 'trash-outline',
        destructive: true,
        onPress: () => openSheet('deletion', comment),
      });
    if (!comment.mine)
      items.push({
        label: strings.report,
        icon: 'flag-outline',
        onPress: () => openSheet('report', comment),
      });
  }
  const sheets = (
    <>
      <SheetMenu visible={opened?.kind === 'menu'} anchor={opened?.anchor} items={items} onClose={close} />
      <ConfirmSheet
        visible={opened?.kind === 'deletion'}
        title={strings.deleteCommentConfirm}
        message={[...(comment?.body ?? '')].slice(0, MAX_QUOTE_LENGTH).join('')}
        messageLines={2}
        confirmLabel={strings.delete}
        onClose={close}
        onConfirm={() => comment && onRemove(comment)}
      />
      <ReportSheet
        visible={opened?.kind === 'report'}
        about={comment?.id}
        onClose={close}
        onSubmit={async (report) => comment && api.communityReport({ comment_id: comment.id }, report)}
      />
    </>
  );
  return { open, sheets };
}
