/*
 * Builds the HTML page of a PDF viewer as one string, whose module script runs in a frame. Once
 * the script has said that it is ready, a message with the library, its worker and the file starts
 * open, which lays out empty boxes and has an observer draw those near the view. Meanwhile
 * readWords fills the boxes with plain text, page by page, until draw replaces it with text placed
 * over the picture. What the frame lacks, such as a password or a font, it asks of its parent by
 * message, and it goes on when the reply comes.
 */
import { IN_READING_ORDER } from './linesOfPdf';
import { WITHOUT_RADICALS } from './radicalsOfPdf';

/** What the frame of a PDF says to the app. */
export type PdfPageMessage =
  | { says: 'ready' }
  | { says: 'failed' }
  /** Fonts and the like that few documents need, by their place among the files of the library. */
  | { says: 'needs'; file: string }
  | { says: 'locked'; wasTried: boolean }
  | { says: 'page'; page: number; count: number }
  | { says: 'leads to'; address: string }
  /** Strangers' words, which come back with nothing out of sight. */
  | { says: 'quotes'; texts: string[] };

/**
 * Nothing can be fetched from a network, as connections fall back to 'none'; that is why the
 * script asks its parent for fonts and character maps. The library and its worker arrive as
 * content and are imported from blob: addresses, so both script-src and worker-src need blob:. The
 * inline script needs 'unsafe-inline', and WebAssembly needs 'wasm-unsafe-eval'. base-uri and
 * form-action don't fall back to default-src, so they are spelled out. The text stands in an
 * attribute between double quotes and must not contain one itself.
 */
const POLICY =
  "default-src 'none'; script-src 'unsafe-inline' 'wasm-unsafe-eval' blob:; worker-src blob:; " +
  "style-src 'unsafe-inline'; img-src data: blob:; font-src data: blob:; base-uri 'none'; form-action 'none'";

/**
 * Sizes follow from --across on main and --width and --height on each section. A page of 595 by
 * 842 with --across at 900 gets a scale of 900 / 595, about 1.51, and a height of about 1274
 * pixels. Zooming therefore changes one property, and boxes, pictures and words grow together. The
 * height must be set even for pages that aren't drawn, or the scroll length would jump. The
 * waiting ring stays transparent for its first 0.3 seconds, so a page that is drawn quickly never
 * shows it. touch-action leaves out pinching, which the script handles.
 */
const STYLE = `
:root { color-scheme: light dark; scrollbar-color: #8888 transparent }
body { margin: 0; touch-action: pan-x pan-y }
main { width: fit-content; margin: auto; padding-bottom: 48px }
/* Each is as wide as the others: beside one that lies on its side the rest would be cut off. */
section { --total-scale-factor: calc(var(--across) / var(--width)); position: relative; margin-bottom: var(--gap);
  overflow: clip; background: #fff; content-visibility: auto;
  width: calc(var(--across) * 1px); height: calc(var(--total-scale-factor) * var(--height) * 1px) }
/* Below the picture of the page. It can be late on a busy machine. */
section.waits::before { content: ''; position: absolute; inset: 0; margin: auto; width: 16px; height: 16px;
  border: 2px solid #8883; border-top-color: #888; border-radius: 50%; animation: turn 0.75s linear infinite, late 0.3s step-end }
@keyframes turn { to { rotate: 360deg } }
@keyframes late { from { opacity: 0 } }
section canvas { position: absolute; inset: 0; width: 100%; height: 100% }
/* The library measures letters in one of its own. */
body > canvas { display: none }
a { position: absolute; z-index: 2 }
a:focus-visible { outline: 2px solid #2563eb }
.text { position: absolute; inset: 0; overflow: clip; white-space: pre; line-height: 1; text-size-adjust: none; forced-color-adjust: none;
  color: transparent; --min-font-size: 1; --text-scale-factor: calc(var(--total-scale-factor) * var(--min-font-size));
  --min-font-size-inv: calc(1 / var(--min-font-size)); --scale-round-x: 0.01px; --scale-round-y: 0.01px; transform-origin: 0 0 }
.text[data-main-rotation="90"] { transform: rotate(90deg) translateY(-100%) }
.text[data-main-rotation="180"] { transform: rotate(180deg) translate(-100%, -100%) }
.text[data-main-rotation="270"] { transform: rotate(270deg) translateX(-100%) }
.text :is(span, br) { position: absolute; white-space: pre; cursor: text; transform-origin: 0 0 }
.text > :not(.markedContent), .text .markedContent span:not(.markedContent) {
  --font-height: 0; --scale-x: 1; --rotate: 0deg; font-size: calc(var(--text-scale-factor) * var(--font-height));
  transform: rotate(var(--rotate)) scaleX(var(--scale-x)) scale(var(--min-font-size-inv)) }
.text .markedContent { display: contents }
::selection { background: #0060ff40 }
br::selection { background: none }
button { position: absolute; z-index: 2; padding: 0; border: none; background: none; cursor: pointer }
button:focus-visible { outline: 2px solid #2563eb }
.sign { width: 18px !important; height: 18px !important; border: 1px solid #0008; border-radius: 50% 50% 50% 0; background: #ffd54a }
.sign::before { content: '···'; display: block; color: #000; font: bold 11px/15px sans-serif }
/* Beside the first of the marked words. */
.mark { translate: -70% -70% }
@media (pointer: coarse) { button::after { content: ''; position: absolute; inset: -10px } }
aside { position: absolute; inset: auto; box-sizing: border-box; max-height: 40vh; margin: 0; overflow: auto;
  overscroll-behavior: contain; padding: 12px 16px; border: 1px solid #8888; border-top: 4px solid #ffd54a; border-radius: 8px;
  background: Canvas; color: CanvasText; font: 15px/22px system-ui, sans-serif; overflow-wrap: anywhere; box-shadow: 0 4px 16px #0004 }
aside :is(b, p) { display: block; margin: 0; unicode-bidi: plaintext }
aside p { white-space: pre-wrap }
aside p + * { margin-top: 12px }`;

/**
 * The script is an ordinary template literal, so a line break in a string of the page is written
 * here with two backslashes, and a backtick or a dollar sign before a brace would have to be
 * escaped. It must not contain a closing script tag either, as it is put straight into the page.
 * The two inserted texts come first and bring inReadingOrder and withoutRadicals, which wordsOf
 * needs. At its very end the script clears the onerror that the page has set before it: from then
 * on, a failure to open is told by the catch around open.
 */
const SCRIPT = `${IN_READING_ORDER}
${WITHOUT_RADICALS}
const WIDEST = 900;
const MOST_ZOOM = 4;
const MOST_PIXELS = 2 ** 24;
/** Thousands of new pages would freeze the app. */
const MOST_AT_ONCE = 500;
const FOLDERS = { cMapUrl: 'cmaps/', standardFontDataUrl: 'standard_fonts/', wasmUrl: 'wasm/' };

const main = document.querySelector('main');
const view = document.documentElement;
const tell = (message) => parent.postMessage(message, '*');
const scriptOf = (content) => URL.createObjectURL(new Blob([content], { type: 'text/javascript' }));

const needed = new Map();
class Parts {
  fetch({ kind, filename }) {
    const file = FOLDERS[kind] + filename;
    if (!needed.has(file)) {
      needed.set(file, Promise.withResolvers());
      tell({ says: 'needs', file });
    }
    return needed.get(file).promise.then((content) => content.slice());
  }
}

/** A page without an origin can't begin a worker with a module, but that can bring one. */
const begin = (script) =>
  new Promise((resolve, reject) => {
    const worker = new Worker(scriptOf("import('" + scriptOf(script) + "').then(() => postMessage(''))"));
    worker.onerror = reject;
    worker.addEventListener('message', () => resolve(worker), { once: true });
  });

let pdfjs, file, unlock;
const pages = [];
let zoom = 1;
/** How wide the pages are. */
let across = 1;

async function open({ library, worker, pdf, gap }) {
  const port = begin(worker);
  pdfjs = await import(scriptOf(library));
  pdfjs.GlobalWorkerOptions.workerPort = await port;
  const folders = Object.fromEntries(Object.keys(FOLDERS).map((kind) => [kind, '/']));
  // Scans made for printing are several times larger: in full, one takes a busy machine half a minute.
  const canvasMaxAreaInBytes = 4 * MOST_PIXELS;
  const options = { BinaryDataFactory: Parts, useWorkerFetch: false, useSystemFonts: false, canvasMaxAreaInBytes };
  const task = pdfjs.getDocument({ data: await pdf.arrayBuffer(), ...options, ...folders });
  task.onPassword = (answer, reason) => {
    unlock = answer;
    tell({ says: 'locked', wasTried: reason === pdfjs.PasswordResponses.INCORRECT_PASSWORD });
  };
  file = await task.promise;
  const first = (await file.getPage(1)).getViewport({ scale: 1 });
  main.style.setProperty('--gap', gap + 'px');
  const inView = new IntersectionObserver((changes) => {
    for (const { target, isIntersecting } of changes) {
      const page = pages[target.ariaLabel - 1];
      page.isNear = isIntersecting;
      if (isIntersecting) show(page);
      else forget(page);
    }
  }, { root: document, rootMargin: '50%' });
  while (pages.length < file.numPages) {
    const added = Array.from({ length: Math.min(MOST_AT_ONCE, file.numPages - pages.length) }, (_, place) => {
      const box = document.createElement('section');
      const page = { index: pages.length + place, box };
      box.ariaLabel = String(page.index + 1);
      setSize(page, first);
      return page;
    });
    const isFirst = !pages.length;
    pages.push(...added);
    if (isFirst) fit();
    main.append(...added.map(({ box }) => box));
    for (const { box } of added) inView.observe(box);
    if (isFirst) tellPage();
    await new Promise((resolve) => setTimeout(resolve));
  }
  for (const page of pages) await readWords(page).catch(() => {});
}

const setSize = ({ box }, { width, height }) => {
  box.style.setProperty('--width', width);
  box.style.setProperty('--height', height);
};

async function wordsOf(source) {
  const words = await source.getTextContent();
  return { ...words, items: inReadingOrder(withoutRadicals(words.items)) };
}

/** All pages can be searched and heard; only those in view have each word in its place. */
async function readWords(page) {
  const source = await file.getPage(page.index + 1);
  if (page.words) return;
  setSize(page, source.getViewport({ scale: 1 }));
  const [{ items }, notes] = await Promise.all([wordsOf(source), source.getAnnotations()]);
  if (page.words) return;
  page.words = document.createElement('div');
  page.words.className = 'text';
  const printed = items.map(({ str = '', hasEOL }) => str + (hasEOL ? '\\n' : '')).join('');
  page.words.textContent = [printed, ...notes.map(typedIn).filter(Boolean)].join('\\n');
  page.box.append(page.words);
}

function show(page) {
  const drawn = draw(page).catch(() => {});
  page.drawn = drawn;
  page.box.classList.add('waits');
  drawn.then(() => page.drawn === drawn && page.box.classList.remove('waits'));
}

async function draw(page) {
  const source = await file.getPage(page.index + 1);
  page.source = source;
  const size = source.getViewport({ scale: 1 });
  setSize(page, size);
  const sharpest = Math.sqrt(MOST_PIXELS / (size.width * size.height));
  const viewport = source.getViewport({ scale: Math.min((across / size.width) * devicePixelRatio, sharpest) });
  const canvas = document.createElement('canvas');
  canvas.width = viewport.width;
  canvas.height = viewport.height;
  page.drawing?.cancel();
  page.drawing = source.render({ canvas, viewport, annotationMode: pdfjs.AnnotationMode.ENABLE });
  await page.drawing.promise;
  if (!page.isNear) return;
  page.canvas?.remove();
  page.canvas = canvas;
  page.box.prepend(canvas);
  if (page.isPlaced) return;
  page.isPlaced = true;
  const words = document.createElement('div');
  words.className = 'text';
  page.words?.remove();
  page.words = words;
  page.box.append(words);
  const layer = new pdfjs.TextLayer({ textContentSource: await wordsOf(source), container: words, viewport: size });
  await layer.render();
  const printed = [...layer.textDivs];
  const notes = await source.getAnnotations();
  addComments(page, notes, size).catch(() => {});
  // The words of a turned page lie as they did before it was turned.
  const unturned = source.getViewport({ scale: 1, rotation: 0 });
  const [side, way] = DOWN[size.rotation];
  const downOf = ({ style }) => way * parseFloat(style[side]);
  for (const note of notes) {
    if (note.url || note.dest) page.box.append(linkOf(note, size));
    const typed = typedIn(note);
    if (!typed) continue;
    const answer = document.createElement('span');
    answer.textContent = typed;
    const { height } = placeOn(answer, note, size, unturned);
    answer.style.setProperty('--rotate', -size.rotation + 'deg');
    answer.style.setProperty('--font-height', Math.min(12, height) + 'px');
    // Read behind what is asked, and before what comes below.
    const end = downOf(answer) + (50 * height) / size.height;
    const next = printed.find((words) => downOf(words) > end);
    if (next) next.before(answer, document.createElement('br'));
    else words.append(document.createElement('br'), answer);
  }
}

/** Which way down is among the words of a turned page. */
const DOWN = { 0: ['top', 1], 90: ['left', 1], 180: ['top', -1], 270: ['left', -1] };

/** What people have filled into a form, or typed onto a page. The library draws it, and leaves it out of the words. */
function typedIn({ textContent, fieldType, fieldValue, options = [], password }) {
  if (textContent) return textContent.join('\\n');
  if (password || !['Tx', 'Ch'].includes(fieldType)) return '';
  const shown = (value) => options.find(({ exportValue }) => exportValue === value)?.displayValue ?? value;
  return [fieldValue].flat().map(shown).join('\\n');
}

function forget(page) {
  page.canvas?.remove();
  page.source?.cleanup();
}

function placeOn(element, { rect }, size, layer = size) {
  const [left, top, right, bottom] = size.convertToViewportRectangle(rect);
  const [width, height] = [Math.abs(right - left), Math.abs(bottom - top)];
  const corner = size.convertToPdfPoint(Math.min(left, right), Math.min(top, bottom));
  const [x, y] = layer.convertToViewportPoint(...corner);
  const share = (part, whole) => (100 * part) / whole + '%';
  Object.assign(element.style, {
    left: share(x, layer.width),
    top: share(y, layer.height),
    width: share(width, layer.width),
    height: share(height, layer.height),
  });
  return { width, height };
}

const quoted = [];
const quote = (texts) =>
  new Promise((resolve) => {
    quoted.push(resolve);
    tell({ says: 'quotes', texts });
  });

/** What reviewers say about a place. Answers stand below what they answer. */
async function addComments({ box }, notes, size) {
  const talks = new Map();
  for (const note of notes) {
    const { id, subtype, inReplyTo, replyType, titleObj, contentsObj } = note;
    // One part of a mark repeats the words of the other, and what is typed onto the page is read there.
    if (!titleObj || subtype === 'Popup' || replyType === 'Group') continue;
    const talk = talks.get(inReplyTo) ?? { note, texts: [] };
    talks.set(id, talk);
    if (subtype !== 'FreeText' && contentsObj.str.trim()) talk.texts.push(titleObj.str, contentsObj.str);
  }
  for (const { note, texts } of new Set(talks.values())) {
    if (texts.length) box.append(...commentOf(note, size, await quote(texts)));
  }
}

function commentOf(note, size, texts) {
  const sign = document.createElement('button');
  const { height } = placeOn(sign, note, size);
  const isNote = note.subtype === 'Text';
  if (!isNote || !note.hasAppearance) sign.className = isNote ? 'sign' : 'sign mark';
  sign.ariaLabel = '💬 ' + texts[0];
  const card = document.createElement('aside');
  card.popover = 'auto';
  texts.forEach((text, place) => {
    if (!text) return;
    const part = document.createElement(place % 2 ? 'p' : 'b');
    part.textContent = text;
    card.append(part);
  });
  sign.popoverTargetElement = card;
  sign.onclick = () => {
    const { left, top, bottom } = sign.getBoundingClientRect();
    const width = Math.min(360, view.clientWidth - 16);
    const isHigh = top + bottom < view.clientHeight;
    // What is marked stays in sight.
    const marked = isNote ? 0 : (height * across) / size.width;
    const end = Math.max(bottom, Math.min(bottom + marked, view.clientHeight * 0.55));
    Object.assign(card.style, {
      width: width + 'px',
      left: view.scrollLeft + Math.max(8, Math.min(left, view.clientWidth - width - 8)) + 'px',
      top: view.scrollTop + (isHigh ? end + 6 : top - 6) + 'px',
      translate: isHigh ? '' : '0 -100%',
    });
  };
  return [sign, card];
}

function linkOf(note, size) {
  const { url, dest } = note;
  const link = document.createElement('a');
  placeOn(link, note, size);
  link.href = url ?? '#';
  link.ariaLabel = url ?? '→';
  link.onclick = link.onauxclick = (event) => {
    if (event.button === 2) return;
    event.preventDefault();
    if (url) tell({ says: 'leads to', address: url });
    else goTo(dest).catch(() => {});
  };
  return link;
}

async function goTo(dest) {
  const [place] = typeof dest === 'string' ? await file.getDestination(dest) : dest;
  pages[typeof place === 'number' ? place : await file.getPageIndex(place)].box.scrollIntoView();
}

function fit() {
  across = zoom * Math.min(view.clientWidth, WIDEST);
  main.style.setProperty('--across', across);
}

let redraw = 0;
/** What lies under the fingers stays there. */
function enlarge(factor, x = view.clientWidth / 2, y = view.clientHeight / 2) {
  const before = across;
  document.querySelector(':popover-open')?.hidePopover();
  zoom = Math.max(1, Math.min(MOST_ZOOM, zoom * factor));
  const [left, top] = [view.scrollLeft + x, view.scrollTop + y];
  fit();
  view.scrollTo((left * across) / before - x, (top * across) / before - y);
  clearTimeout(redraw);
  redraw = setTimeout(() => {
    for (const page of pages) if (page.isNear) show(page);
  }, 200);
}

function tellPage() {
  const { top } = main.getBoundingClientRect();
  const middle = view.clientHeight / 2;
  let [from, to] = [0, pages.length - 1];
  while (from < to) {
    const half = Math.ceil((from + to) / 2);
    if (pages[half].box.offsetTop + top <= middle) from = half;
    else to = half - 1;
  }
  tell({ says: 'page', page: from, count: file.numPages });
}

let frame = 0;
document.addEventListener('scroll', () => {
  frame ||= requestAnimationFrame(() => {
    frame = 0;
    if (pages.length) tellPage();
  });
}, { passive: true });
// With its looks, text would be copied as it lies here: above the picture of its page, and transparent.
addEventListener('copy', (event) => {
  const selected = String(getSelection());
  if (!selected) return;
  event.preventDefault();
  event.clipboardData.setData('text/plain', selected);
});
addEventListener('resize', () => pages.length && enlarge(1));
addEventListener('wheel', (event) => {
  if (!event.ctrlKey) return;
  event.preventDefault();
  enlarge(Math.exp(-event.deltaY / 200), event.clientX, event.clientY);
}, { passive: false });
let apart = 0;
const distance = ([one, other]) => Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY);
addEventListener('touchstart', ({ touches }) => {
  if (touches.length === 2) apart = distance(touches);
});
addEventListener('touchmove', (event) => {
  const { touches } = event;
  if (touches.length !== 2) return;
  event.preventDefault();
  const now = distance(touches);
  enlarge(now / apart, (touches[0].clientX + touches[1].clientX) / 2, (touches[0].clientY + touches[1].clientY) / 2);
  apart = now;
}, { passive: false });

addEventListener('message', ({ source, data }) => {
  if (source !== parent) return;
  if (data.pdf) open(data).catch(() => tell({ says: 'failed' }));
  if (data.file) needed.get(data.file)?.resolve(data.content);
  if (data.quotes) quoted.shift()?.(data.quotes);
  if (data.password !== undefined) unlock?.(data.password);
  if (data.enlarge) enlarge(data.enlarge);
});
onerror = null;
tell({ says: 'ready' });
`;

/** A browser that can't even begin the script would else let people wait for ever. */
const TELL_BROKEN = "onerror = () => parent.postMessage({ says: 'failed' }, '*')";

/**
 * Draws a PDF in a frame that reaches nobody: no forms, no scripts of the file, and links only tell where they lead.
 * Pages are drawn when they come into view.
 */
export const PDF_PAGE = `<!doctype html><meta charset="utf-8"><meta http-equiv="Content-Security-Policy" content="${POLICY}">
<style>${STYLE}</style><main></main><script>${TELL_BROKEN}</script><script type="module">${SCRIPT}</script>`;
