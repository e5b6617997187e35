import { extOfMime } from '@/files/mimeTypes';

const MAX_BYTES = 30_000_000;

/**
 * Android's web view downloads nothing, so a click on a download link posts the file to the app. The link is
 * often outside of the document, and the address of its content is revoked right after the click.
 */
export const GIVE_FILES_SCRIPT = `(() => {
  const isDownload = (target) => target instanceof HTMLAnchorElement && target.hasAttribute('download');
  const give = (event) => {
    const link = event.composedPath().find(isDownload);
    const visit = navigator.userActivation;
    if (!link || event.defaultPrevented || (visit && !visit.hasBeenActive)) return;
    event.preventDefault();
    const name = link.download;
    const post = (dataUrl) =>
      ReactNativeWebView.postMessage(JSON.stringify({ type: 'duriv:file', name, dataUrl }));
    fetch(link.href)
      .then((answer) => answer.blob())
      .then((blob) => {
        if (blob.size > ${MAX_BYTES}) return post('');
        const reader = new FileReader();
        reader.onloadend = () => post(reader.result || '');
        reader.readAsDataURL(blob);
      })
      .catch(() => post(''));
  };
  addEventListener('click', give);
  for (const [owner, name] of [[HTMLElement.prototype, 'click'], [EventTarget.prototype, 'dispatchEvent']]) {
    const act = owner[name];
    owner[name] = function (...given) {
      if (isDownload(this) && !this.isConnected) this.addEventListener('click', give, { once: true });
      return act.apply(this, given);
    };
  }
})();`;

export type GivenFile = { readonly name: string; readonly base64: string };

/** Null when the page could not read the file, or it is too large. */
export function readGivenFile(name: string, dataUrl: string): GivenFile | null {
  const [start, mime = ''] = /^data:([^;,]*)[^,]*;base64,/.exec(dataUrl) ?? [];
  if (start === undefined) return null;
  const extension = /\.\w+$/.test(name) ? undefined : extOfMime(mime);
  return { name: extension ? `${name || 'file'}.${extension}` : name, base64: dataUrl.slice(start.length) };
}
