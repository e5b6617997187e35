import { HTML_FIT_SCRIPT } from './htmlFitScript';
import { HTML_PREVIEW_POLICY } from './htmlRestrictions';

/** The base address keeps a link to "#part" from loading the app into the frame. */
const IN_FRAME = `<base href="about:srcdoc"><script>
addEventListener('click', (event) => {
  const link = event.target.closest('a[href]');
  if (!link || event.defaultPrevented || !/^https?:/.test(link.href)) return;
  event.preventDefault();
  parent.postMessage(link.href, '*');
});
</script>`;

/** The frame has no localStorage, and many pages stop with an error without it. */
const MEMORY_STORAGE = `<script>
Object.defineProperty(window, 'localStorage', { value: Object.create({
  getItem(key) { return key in this ? this[key] : null; },
  setItem(key, value) { this[key] = String(value); },
  removeItem(key) { delete this[key]; },
  clear() { for (const key of Object.keys(this)) delete this[key]; },
}) });
</script>`;

/** Scripts in the document run, but can't send requests or open other pages. */
export const htmlPreviewPage = (document: string, isInFrame: boolean): string =>
  `<!doctype html>${HTML_PREVIEW_POLICY}${isInFrame ? IN_FRAME : ''}${MEMORY_STORAGE}${document}${HTML_FIT_SCRIPT}`;
