import { type LibraryFileRef, prepareLibraryFileExport } from '@/files/saving/shareStoredFile';
import { type AppLink, AppShareSheet } from './AppShareSheet';
import { ShareAccessSheet } from './access/ShareAccessSheet';

/** "link" is an app of somebody else: its link can be passed on, but not changed. */
export type WorkToShare =
  | { readonly kind: 'file'; readonly file: LibraryFileRef }
  | { readonly kind: 'app'; readonly id: string; readonly title?: string | null }
  | { readonly kind: 'link'; readonly link: AppLink };

type ShareWorkSheetProps = {
  work: WorkToShare | null;
  onClose: () => void;
  /** Called when the sheet opens another page, so that everything below the sheet closes, too. */
  onLeave?: () => void;
};

export function ShareWorkSheet({ work, onClose, onLeave }: ShareWorkSheetProps) {
  const callbacks = { onClose, onLeave };
  // Without a work, the menu of a link stays mounted, so that it can slide out.
  if (!work || work.kind === 'link') return <AppShareSheet target={work?.link ?? null} onClose={onClose} />;
  if (work.kind === 'app') {
    const { id, title } = work;
    return (
      <ShareAccessSheet {...callbacks} subject={{ kind: 'app', resourceId: id }} fallbackTitle={title} />
    );
  }
  const { file } = work;
  return (
    <ShareAccessSheet
      {...callbacks}
      subject={{ kind: 'file', resourceId: file.fileId }}
      fallbackTitle={file.name}
      onExport={(report) => prepareLibraryFileExport(file, report)}
    />
  );
}
