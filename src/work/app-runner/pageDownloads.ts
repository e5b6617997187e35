import { extOfMime } from '@/files/mimeTypes';

const MAX_DOWNLOAD_BYTES = 30_000_000;

/**
 * Android's web view downloads nothing, so a click on a download link posts the file to the app. Pages often
 * click a link that isn't in the document, where no click reaches the window: such links get the listener
 * themselves. The file is read at once, because pages revoke its address right after the click.
 */
export const DOWNLOAD_SCRIPT = `(() => {
  const isDownload = (target) => target instanceof HTMLAnchorElement && target.hasAttribute('download');
  const sendFile = (event) => {
    const link = event.composedPath().find(isDownload);
    const activation = navigator.userActivation;
    const hasUserTapped = !activation || activation.hasBeenActive;
    if (!link || event.defaultPrevented || !hasUserTapped) return;
    event.preventDefault();
    const name = link.download;
    const post = (dataUrl) =>
      ReactNativeWebView.postMessage(JSON.stringify({ type: 'duriv:file', name, dataUrl }));
    fetch(link.href)
      .then((response) => response.blob())
      .then((blob) => {
        if (blob.size > ${MAX_DOWNLOAD_BYTES}) return post('');
        const reader = new FileReader();
        reader.onloadend = () => post(reader.result || '');
        reader.readAsDataURL(blob);
      })
      .catch(() => post(''));
  };
  addEventListener('click', sendFile);
  for (const [owner, name] of [[HTMLElement.prototype, 'click'], [EventTarget.prototype, 'dispatchEvent']]) {
    const original = owner[name];
    owner[name] = function (...args) {
      if (isDownload(this) && !this.isConnected) this.addEventListener('click', sendFile, { once: true });
      return original.apply(this, args);
    };
  }
})();`;

/** A file that the user downloads from the page. */
export type PageDownload = { readonly name: string; readonly base64: string };

/** Null when the page could not read the file, or it is too large. */
export function readPageDownload(name: string, dataUrl: string): PageDownload | null {
  // "data:text/csv;charset=utf-8;base64,…"
  const [prefix, mime = ''] = /^data:([^;,]*)[^,]*;base64,/.exec(dataUrl) ?? [];
  if (prefix === undefined) return null;
  const extension = /\.\w+$/.test(name) ? undefined : extOfMime(mime);
  return { name: extension ? `${name || 'file'}.${extension}` : name, base64: dataUrl.slice(prefix.length) };
}
