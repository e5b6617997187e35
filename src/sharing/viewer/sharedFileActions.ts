/*
 * Opens and saves a file that was shared by a link. `open` and `save` both pass through `run`,
 * which allows one action at a time and turns failures into messages. Opening first decides
 * whether the server must draw a preview, then downloads that or the original and hands the result
 * to the page's file viewer; saving takes the original. Downloads go through the share viewer,
 * which also decides whether a failure means that the whole share is refused.
 */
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
import type { ShareRequests } from './shareViewer';
import type { OpenedShare } from './useShareViewer';

export const sharedFileRequests: ShareRequests<SharedFileInfo> = {
  read: (token, unlock) => api.getSharedFile(token, unlock),
  unlock: (token, password) => api.unlockSharedFile(token, password),
  address: (token) => url(`/knowledge-base/shared/${token}/`),
};

export const isFolder = ({ type }: SharedFileInfo): boolean => type === 'folder';

type Surroundings = {
  copy: SharedItemCopy;
  language: UiLanguage;
  showFile: (item: ViewerItem) => void;
  showFailure: (text: string) => void;
};

/**
 * `progress` is only set while the original file is being fetched, not for previews or pages.
 * `error` stays until the next action starts.
 */
type FileState = {
  running: 'open' | 'save' | null;
  progress: number | null;
  error: string | null;
};

/** The server's answer for documents that it can't draw. */
const NO_PREVIEW_STATUS = 422;

/**
 * The preview of slides is a JSON list of pages, not a picture; `previewItem` reads it. A kind
 * that isn't listed is saved as 'preview'.
 */
const PREVIEW_FILE_NAMES: Partial<Record<PreviewPlan['kind'], string>> = {
  slides: 'pages.json',
  spreadsheet: 'grid.html',
  image: 'drawing.png',
};

export function createSharedFile(
  { viewer, isInFront }: Pick<OpenedShare<SharedFileInfo>, 'viewer' | 'isInFront'>,
  surroundings: () => Surroundings,
) {
  const state = createStore<FileState>({ running: null, progress: null, error: null });
  // Merges into the current state, so that a progress report doesn't reset `running`.
  const set = (next: Partial<FileState>) => state.set({ ...state.get(), ...next });
  let hasOpenedByItself = false;

  const nameOf = ({ name }: SharedFileInfo) => name || 'file';

  async function downloadFile(file: SharedFileInfo): Promise<string> {
    set({ progress: 0 });
    try {
      // A share has one file, so its name is enough as the key. Saving after opening the original
      // reuses the download, and the progress then stays at 0 while the viewer checks that the
      // file may still be seen.
      return await viewer.downloadOnce(nameOf(file), {
        address: sharedFileUrl(viewer.token, 'download'),
        name: nameOf(file),
        onProgress: (progress) => set({ progress }),
      });
    } finally {
      set({ progress: null });
    }
  }

  const shareToOtherApps = async (file: SharedFileInfo) =>
    shareFileAs(await downloadFile(file), nameOf(file), file.mime_type, () => !viewer.isClosed());

  /** Returns false if the whole share is refused: the page then shows why. */
  const needsMessage = (failure: unknown) => !viewer.showRefusal(failure) && !viewer.isClosed();

  /** The viewer covers the page, so a failure is shown in both. */
  const openElsewhereAction = (file: SharedFileInfo): PreviewAction => ({
    label: surroundings().copy.openElsewhere,
    // This runs from the file viewer and not through `run`, so it has to handle its own failures.
    onPress: () =>
      shareToOtherApps(file).catch((failure) => {
        if (!needsMessage(failure)) return;
        const { copy, showFailure } = surroundings();
        set({ error: copy.saveFailed });
        showFailure(copy.saveFailed);
      }),
  });

  const originalFileItem = async (file: SharedFileInfo): Promise<ViewerItem> => ({
    uri: await downloadFile(file),
    name: nameOf(file),
    mime: file.mime_type || undefined,
  });

  /** Stops loading pages when the share is refused. */
  function pageLoader() {
    // Belongs to one opened document: opening it again starts with a new loader.
    let isRefused = false;
    return async (address: string) => {
      if (isRefused || viewer.isClosed()) throw new Error('The share was closed');
      try {
        return await viewer.download({ address, name: 'page.jpg' });
      } catch (failure) {
        // True only if the whole share is refused; the remaining pages then fail without a
        // request. After any other failure, such as a lost connection, the page can be requested
        // again.
        isRefused = viewer.showRefusal(failure);
        throw failure;
      }
    };
  }

  async function previewItem(file: SharedFileInfo, { kind, uri }: PreviewPlan): Promise<ViewerItem> {
    const isPaged = kind === 'slides';
    // Uses `download` and not `downloadOnce`, so a preview is fetched anew each time the file is
    // opened.
    const previewPath = await viewer.download({ address: uri, name: PREVIEW_FILE_NAMES[kind] ?? 'preview' });
    const item = { name: nameOf(file), kind, actions: [openElsewhereAction(file)] };
    if (!isPaged) return { ...item, uri: previewPath };
    const pageDocument = pagedDocument(
      JSON.parse(await readText(previewPath)),
      DECK_EXTS.has(fileExt(file.name ?? '')),
    );
    if (!pageDocument.count) throw new Error('The document has no pages');
    // Here `uri` is the preview's address on the server, whereas other kinds get the path of the
    // downloaded file. The pages come one by one through `loadPage`.
    return { ...item, uri, pageDocument, loadPage: pageLoader() };
  }

  /** Null if the original file can be displayed without a preview. */
  function previewOf(file: SharedFileInfo): PreviewPlan | null {
    const [name, mime] = [nameOf(file), file.mime_type || undefined];
    const uri = sharedFileUrl(viewer.token, 'download');
    // Pictures are decided before the general plan, because the plan's result is only used for
    // slides and spreadsheets.
    if (isSvg(name, mime)) return { kind: 'image', uri: previewModeUrl(uri, 'image-v2') };
    if (isDrawnImage(name, mime)) return { kind: 'image', uri: previewModeUrl(uri, 'image-v1') };
    const plan = ownedPreviewPlan({ name, mime, uri }, surroundings().language);
    // Any other kind of plan counts as no preview, and the original file is opened.
    return plan?.kind === 'slides' || plan?.kind === 'spreadsheet' ? plan : null;
  }

  async function viewerItemOf(file: SharedFileInfo): Promise<ViewerItem> {
    const preview = previewOf(file);
    if (!preview) return originalFileItem(file);
    return previewItem(file, preview).catch((failure) => {
      // A document without a preview may have a password or no pages: the original file is opened instead.
      // Pictures that the server can't convert can't be displayed at all.
      const hasNoPreview = preview.kind !== 'image' && readFailure(failure).status === NO_PREVIEW_STATUS;
      // With the status 422, a spreadsheet is opened as its original file and an SVG fails. With
      // the status 500, both fail, and `run` shows the message.
      if (!hasNoPreview) throw failure;
      return originalFileItem(file);
    });
  }

  // `work` gets the file as it was when the action started, even if the view changes meanwhile.
  async function run(action: 'open' | 'save', work: (file: SharedFileInfo) => Promise<unknown>) {
    const view = viewer.view.get();
    // Does nothing, without a message, while another action runs, before the share has loaded,
    // after a refusal, or for a folder. `running` is set before anything is awaited, so a quick
    // second tap is stopped here.
    if (state.get().running || view.status !== 'shown' || isFolder(view.item)) return;
    set({ running: action, error: null });
    try {
      await work(view.item);
    } catch (failure) {
      // Even with this early return, `finally` resets `running`; otherwise no later action could
      // start.
      if (!needsMessage(failure)) return;
      const { copy, showFailure } = surroundings();
      // A failed opening stays on the page as `error`, while a failed save is only announced
      // through `showFailure`.
      if (action === 'open') set({ error: copy.failed });
      else showFailure(copy.saveFailed);
    } finally {
      set({ running: null });
    }
  }

  const open = () =>
    run('open', async (file) => {
      const item = await viewerItemOf(file);
      // The download can take long, so this is asked afterwards: a file must not open above
      // another page.
      if (isInFront()) surroundings().showFile(item);
    });

  return {
    state,
    open,
    save: () => run('save', shareToOtherApps),
    /** A shared file opens without a tap when its page is first shown. */
    openOnFirstShow() {
      // The flag is set before the file opens and is never reset, so a failed opening isn't
      // repeated by itself. Call this only once the view is 'shown': an earlier call would open
      // nothing and still use up the one attempt.
      if (hasOpenedByItself) return;
      hasOpenedByItself = true;
      void open();
    },
  };
}

export type SharedFile = ReturnType<typeof createSharedFile>;
