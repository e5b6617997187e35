import { HTML_FIT_SCRIPT } from './htmlFitScript';
import { HTML_PREVIEW_POLICY } from './htmlRestrictions';

/** The base address keeps a link to "#part" from loading the app into the frame. */
const FRAME_HEAD = `<base href="about:srcdoc"><script>
addEventListener('click', (event) => {
  const link = event.target.closest('a[href]');
  if (!link || event.defaultPrevented || /^(about:srcdoc#|javascript:)/.test(link.href)) return;
  event.preventDefault();
  parent.postMessage({ link: link.href }, '*');
});
</script>`;

/** The page has no storage, and many pages stop with an error without it. */
const MEMORY_STORAGE = `<script>
for (const name of ['localStorage', 'sessionStorage']) Object.defineProperty(window, name, { value: Object.create({
  get length() { return Object.keys(this).length; },
  key(index) { return index in Object.keys(this) ? Object.keys(this)[index] : null; },
  getItem(key) { return Object.keys(this).includes(String(key)) ? this[key] : null; },
  setItem(key, value) { this[key] = String(value); },
  removeItem(key) { delete this[key]; },
  clear() { for (const key of Object.keys(this)) delete this[key]; },
}) });
</script>`;

/** Scripts in the document run, but can't send requests or open other pages. */
export const htmlPreviewPage = (document: string, isInFrame: boolean): string =>
  `<!doctype html>${HTML_PREVIEW_POLICY}${isInFrame ? FRAME_HEAD : ''}${MEMORY_STORAGE}${document}${HTML_FIT_SCRIPT}`;
