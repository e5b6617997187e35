import { sharedFileUrl } from '@/api/addresses/shareAddresses';
import { api } from '@/api/api';
import type { SharedFileInfo } from '@/api/endpoints/people/sharing';
import { url } from '@/api/origins/apiAddress';
import { DECK_EXTS, fileExt, isDrawnImage, isSvg } from '@/files/fileTypes';
import { pagedDocument } from '@/files/pagedDocument';
import { ownedPreviewPlan, type PreviewPlan, previewModeUrl } from '@/files/previewAddress';
import type { PreviewAction, ViewerItem } from '@/files/viewerItem';
import type { UiLanguage } from '@/i18n/languages';
import { readFailure } from '@/lib/failure';
import { createStore } from '@/lib/store';
import { readText } from '@/platform/files/fileSystem';
import { shareFileAs } from '@/platform/files/shareFile';
import type { SharedItemCopy } from './sharedItemCopy';
import type { ShareCalls } from './shareViewer';
import type { OpenedShare } from './useShareViewer';

export const sharedFileCalls: ShareCalls<SharedFileInfo> = {
  read: (token, unlock) => api.getSharedFile(token, unlock),
  unlock: (token, password) => api.unlockSharedFile(token, password),
  address: (token) => url(`/knowledge-base/shared/${token}/`),
};

export const isFolder = ({ type }: SharedFileInfo): boolean => type === 'folder';

type Surroundings = {
  copy: SharedItemCopy;
  language: UiLanguage;
  showFile: (item: ViewerItem) => void;
  tellFailure: (text: string) => void;
};

type FileState = {
  running: 'open' | 'save' | null;
  progress: number | null;
  error: string | null;
};

const UNREADABLE = 422;

const PREVIEW_NAMES: Partial<Record<PreviewPlan['kind'], string>> = {
  slides: 'pages.json',
  spreadsheet: 'grid.html',
  image: 'drawing.png',
};

export function createSharedFile(
  { viewer, isInFront }: Pick<OpenedShare<SharedFileInfo>, 'viewer' | 'isInFront'>,
  surroundings: () => Surroundings,
) {
  const state = createStore<FileState>({ running: null, progress: null, error: null });
  const set = (next: Partial<FileState>) => state.set({ ...state.get(), ...next });
  let wasShown = false;

  const nameOf = ({ name }: SharedFileInfo) => name || 'file';

  async function wholeFile(file: SharedFileInfo): Promise<string> {
    set({ progress: 0 });
    try {
      return await viewer.obtain(nameOf(file), {
        address: sharedFileUrl(viewer.token, 'download'),
        name: nameOf(file),
        onProgress: (progress) => set({ progress }),
      });
    } finally {
      set({ progress: null });
    }
  }

  const handOn = async (file: SharedFileInfo) =>
    shareFileAs(await wholeFile(file), nameOf(file), file.mime_type, () => !viewer.isClosed());

  /** False if the whole share is refused, because the page already says why. */
  const needsMessage = (failure: unknown) => !viewer.endedBy(failure) && !viewer.isClosed();

  /** The viewer covers the page, so a failure is shown in both. */
  const openOther = (file: SharedFileInfo): PreviewAction => ({
    label: surroundings().copy.openOther,
    onPress: () =>
      handOn(file).catch((failure) => {
        if (!needsMessage(failure)) return;
        const { copy, tellFailure } = surroundings();
        set({ error: copy.saveFailed });
        tellFailure(copy.saveFailed);
      }),
  });

  const showWhole = async (file: SharedFileInfo): Promise<ViewerItem> => ({
    uri: await wholeFile(file),
    name: nameOf(file),
    mime: file.mime_type || undefined,
  });

  /** Stops loading pages when the share is refused. */
  function pageLoader() {
    let isOver = false;
    return async (address: string) => {
      if (isOver || viewer.isClosed()) throw new Error('The share was closed');
      try {
        return await viewer.download({ address, name: 'page.jpg' });
      } catch (failure) {
        isOver = viewer.endedBy(failure);
        throw failure;
      }
    };
  }

  async function showPreview(file: SharedFileInfo, { kind, uri }: PreviewPlan): Promise<ViewerItem> {
    const isPaged = kind === 'slides';
    const copy = await viewer.download({ address: uri, name: PREVIEW_NAMES[kind] ?? 'preview' });
    const shown = { name: nameOf(file), kind, actions: [openOther(file)] };
    if (!isPaged) return { ...shown, uri: copy };
    const pageDocument = pagedDocument(
      JSON.parse(await readText(copy)),
      DECK_EXTS.has(fileExt(file.name ?? '')),
    );
    if (!pageDocument.count) throw new Error('The document has no pages');
    return { ...shown, uri, pageDocument, loadPage: pageLoader() };
  }

  /** Null if the original file can be displayed without a preview. */
  function previewOf(file: SharedFileInfo): PreviewPlan | null {
    const [name, mime] = [nameOf(file), file.mime_type || undefined];
    const uri = sharedFileUrl(viewer.token, 'download');
    if (isSvg(name, mime)) return { kind: 'image', uri: previewModeUrl(uri, 'image-v2') };
    if (isDrawnImage(name, mime)) return { kind: 'image', uri: previewModeUrl(uri, 'image-v1') };
    const plan = ownedPreviewPlan({ name, mime, uri }, surroundings().language);
    return plan?.kind === 'slides' || plan?.kind === 'spreadsheet' ? plan : null;
  }

  async function viewerItemOf(file: SharedFileInfo): Promise<ViewerItem> {
    const preview = previewOf(file);
    if (!preview) return showWhole(file);
    return showPreview(file, preview).catch((failure) => {
      // A document without a preview may have a password or no pages: the original file is opened instead.
      // Pictures that the server can't convert can't be displayed at all.
      const hasNoPreview = preview.kind !== 'image' && readFailure(failure).status === UNREADABLE;
      if (!hasNoPreview) throw failure;
      return showWhole(file);
    });
  }

  async function run(action: 'open' | 'save', work: (file: SharedFileInfo) => Promise<unknown>) {
    const view = viewer.view.get();
    if (state.get().running || view.status !== 'shown' || isFolder(view.item)) return;
    set({ running: action, error: null });
    try {
      await work(view.item);
    } catch (failure) {
      if (!needsMessage(failure)) return;
      const { copy, tellFailure } = surroundings();
      if (action === 'open') set({ error: copy.failed });
      else tellFailure(copy.saveFailed);
    } finally {
      set({ running: null });
    }
  }

  const open = () =>
    run('open', async (file) => {
      const item = await viewerItemOf(file);
      if (isInFront()) surroundings().showFile(item);
    });

  return {
    state,
    open,
    save: () => run('save', handOn),
    openFirst() {
      if (wasShown) return;
      wasShown = true;
      void open();
    },
  };
}

export type SharedFile = ReturnType<typeof createSharedFile>;
