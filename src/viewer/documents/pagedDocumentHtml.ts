import { PAGE_GAP } from '../viewerLimits';

const DEFAULT_RATIO = 16 / 9;

export type PageColors = { backgroundColor: string; borderColor: string };

const pageBox = (ratio: number) => {
  const height = 100 / (Number.isFinite(ratio) && ratio > 0 ? ratio : DEFAULT_RATIO);
  return `<div style="padding-top:${height.toFixed(4)}%"><img alt=""></div>`;
};

/*
 * Messages to the app: `loaded` once images can be sent to the page, `ready` once one is visible, `failed` if the
 * first one can't be shown, `page` is the number of the page in the middle of the screen.
 */
// Phones without an app store never update their web view: on Android 7 it is from 2016 and doesn't know
// newer syntax.
const script = `
const boxes = document.querySelectorAll('div');
const post = (message) => window.ReactNativeWebView.postMessage(JSON.stringify(message));

function show(index, source) {
  const image = boxes[index] && boxes[index].firstChild;
  if (!image || image.src || typeof source !== 'string' || !source.startsWith('file://')) return;
  // The spinner disappears with any page, because the first one may never load.
  image.onload = () => post({ ready: true });
  if (index === 0) image.onerror = () => post({ failed: true });
  image.src = source;
}

function reportPage() {
  let page = 0;
  while (boxes[page + 1] && boxes[page + 1].getBoundingClientRect().top <= innerHeight / 2) page += 1;
  post({ page: page + 1 });
}

let frame = 0;
addEventListener('scroll', () => {
  frame = frame || requestAnimationFrame(() => {
    frame = 0;
    reportPage();
  });
}, { passive: true });
addEventListener('resize', reportPage);
addEventListener('message', ({ data }) => {
  for (const [index, source] of JSON.parse(data)) show(index, source);
});
post({ loaded: true });
`;

/**
 * Each page has its final height from the start, so that nothing moves when its image is loaded. `nonce` must
 * be new for every call.
 */
export function pagedDocumentHtml(
  ratios: readonly number[],
  { backgroundColor, borderColor }: PageColors,
  nonce: string,
): string {
  const background = /^#[0-9a-f]{3,8}$/i.test(backgroundColor) ? backgroundColor : '#161616';
  const policy =
    `default-src 'none'; img-src file:; style-src 'unsafe-inline'; script-src 'nonce-${nonce}'; ` +
    `connect-src 'none'; base-uri 'none'; form-action 'none'`;
  return `<!doctype html><meta charset="utf-8">
<meta name="viewport" content="width=device-width,initial-scale=1,minimum-scale=1,maximum-scale=4,user-scalable=yes">
<meta http-equiv="Content-Security-Policy" content="${policy}">
<style>
:root { color-scheme: light }
body { margin: ${PAGE_GAP}px ${PAGE_GAP}px 0; background: ${background} }
div { position: relative; margin-bottom: ${PAGE_GAP}px; background: #fff; box-shadow: 0 0 0 1px ${borderColor} }
img { position: absolute; top: 0; left: 0; width: 100%; height: 100%; object-fit: contain }
img:not([src]) { display: none }
</style>
${ratios.map(pageBox).join('\n')}
<script nonce="${nonce}">${script}</script>`;
}
