import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { libraryFilePreview } from '@/files/libraryFilePreview';
import type { AttachmentViewer } from '@/files/useAttachmentViewer';
import { isSafeApp } from '@/render/cards/appSite';
import { openApp } from '@/render/cards/openApp';
import { openShareViewer } from '@/render/links/openShareViewer';
import { shareViewerToken } from '@/render/links/shareViewerLinks';
import type { LibraryDoc, MyApp, WorkDoc, WorkTarget } from '@/work/works-list/workRecords';

/** Updates the cached list, by which the screen sorts "last opened". */
function noteOpenedDoc(client: QueryClient, file_id: string) {
  const opened_at = new Date().toISOString();
  client.setQueryData<readonly WorkDoc[]>(['work-docs'], (docs) =>
    docs?.some((doc) => doc.file_id === file_id)
      ? docs.map((doc) => (doc.file_id === file_id ? { ...doc, opened_at } : doc))
      : docs && [...docs, { file_id, opened_at }],
  );
}

function noteOpenedApp(client: QueryClient, appId: string) {
  const opened_at = new Date().toISOString();
  client.setQueryData<readonly MyApp[]>(['my-apps'], (apps) =>
    apps?.map((app) => (app.id === appId ? { ...app, opened_at } : app)),
  );
}

function openDoc(client: QueryClient, viewer: AttachmentViewer, doc: LibraryDoc) {
  const { file_id: fileId, name, mime_type: mime, modified, size } = doc;
  api.markWorkOpened('doc', fileId);
  noteOpenedDoc(client, fileId);
  viewer.open(libraryFilePreview({ fileId, name: name ?? '', mime, modified, size }));
}

/** Returns false if the work has no address that may be opened. */
export function openWork(client: QueryClient, viewer: AttachmentViewer, { kind, item }: WorkTarget): boolean {
  switch (kind) {
    case 'doc':
      openDoc(client, viewer, item);
      return true;
    case 'grant':
      return openShareViewer(
        item.kind === 'chat' ? 'chat' : 'file',
        shareViewerToken(item),
        item.title ?? '',
      );
    case 'app':
      if (!isSafeApp(item.app_url ?? '')) return false;
      noteOpenedApp(client, item.id);
      openApp({ url: item.app_url ?? '', title: item.title ?? '', id: item.id });
      return true;
    case 'save':
      if (!isSafeApp(item.app_url ?? '')) return false;
      if (item.app_id) api.markWorkOpened('app', item.app_id);
      openApp({ url: item.app_url ?? '', title: item.title ?? '' });
      return true;
  }
}
