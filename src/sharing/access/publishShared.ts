/*
 * Closes the share sheet of a file or an app, then opens community publishing with its id and
 * title; chats are ignored.
 */
import { openCommunityPublish } from '@/community/posts/openCommunityPublish';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { requestClose } from './linkActions';
import { shareTitle } from './shareSelectors';
import type { ShareSheet } from './shareSheet';

export async function publishShared(sheet: ShareSheet): Promise<void> {
  const { subject } = sheet;
  if (subject.kind === 'chat') return;
  // Taken before closing starts, so it is the title that the sheet has at this moment.
  const title = shareTitle(sheet.state.get(), sheet.host());
  // The close can be refused, for example because of an invalid password; then nothing is
  // published.
  if (!(await requestClose(sheet))) return;
  sheet.host().onLeave?.();
  afterSheetClose(() =>
    openCommunityPublish(
      subject.kind === 'app'
        ? { kind: 'app', appId: subject.resourceId, title }
        : { kind: 'file', fileId: subject.resourceId, title },
    ),
  );
}
