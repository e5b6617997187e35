import { canonicalApiUrl } from '@/api/origins/apiOrigins';
import { isDrawnImage, isSvg } from '@/files/fileTypes';
import { isLocalFile, isWebAddress } from '@/files/saving/obtainOriginal';
import type { PreviewAction, ViewerItem } from '@/files/viewerItem';
import { originalFileUri, type ViewerTarget, viewerTarget } from '@/files/viewerTarget';
import { getUiLanguage } from '@/i18n/translation';

/** A file as the viewer displays it. Addresses have no access token: add it with `mediaUrl` to load something. */
export type PreparedViewerItem = Pick<
  ViewerItem,
  'mime' | 'fileId' | 'text' | 'pageDocument' | 'loadPage' | 'onLocate'
> &
  ViewerTarget & {
    name: string;
    library: boolean;
    actions: readonly PreviewAction[];
  };

/** Makes the usual actions for a file. */
type ActionsOf = (item: ViewerItem) => readonly PreviewAction[];

/** Actions such as "save" use the original file, not the version that the server converted for display. */
function storedItem(item: ViewerItem): ViewerItem {
  const { name, mime, uri, fileId } = item;
  // A copy on this device is as good as the original, unless the server converted it.
  const isCopy = isLocalFile(uri) && !fileId && !isSvg(name, mime) && !isDrawnImage(name, mime);
  return isCopy ? item : { ...item, uri: canonicalApiUrl(originalFileUri(item)) || undefined };
}

const withoutExtension = (name = 'image') => name.replace(/\.(?:tiff?|psd|tga|jp2|svg)$/i, '');

/**
 * Photo albums can't store Photoshop or SVG files, so "save" uses the image that the server made. All other
 * actions use the original file.
 */
function withConvertedSave(
  actions: readonly PreviewAction[],
  item: ViewerItem,
  uri: string,
  actionsOf: ActionsOf,
) {
  const convertedActions = actionsOf({ uri, kind: 'image', name: withoutExtension(item.name) });
  const save = convertedActions.find(({ id }) => id === 'save');
  return actions.map((action) => (action.id === 'save' && save ? save : action));
}

function defaultActions(item: ViewerItem, { kind, uri }: ViewerTarget, actionsOf: ActionsOf) {
  const stored = storedItem(item);
  if (!isLocalFile(stored.uri) && !isWebAddress(stored.uri) && item.text === undefined) return [];
  const actions = actionsOf(stored);
  const isConverted = isDrawnImage(item.name, item.mime) || isSvg(item.name, item.mime);
  const showsConverted = kind === 'image' && isWebAddress(uri) && isConverted;
  return showsConverted ? withConvertedSave(actions, item, uri, actionsOf) : actions;
}

export function prepareItem(item: ViewerItem, actionsOf: ActionsOf): PreparedViewerItem {
  const { name, mime, fileId, text, library = false } = item;
  const { pageDocument, loadPage, onLocate } = item;
  const { uri, pages, ...display } = viewerTarget(item, getUiLanguage());
  const target = { ...display, uri: canonicalApiUrl(uri), pages: pages.map(canonicalApiUrl) };
  return {
    ...target,
    mime,
    fileId,
    text,
    pageDocument,
    loadPage,
    onLocate,
    library,
    name: name || 'file',
    actions: item.actions ?? defaultActions(item, target, actionsOf),
  };
}
