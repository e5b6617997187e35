import { type FilePart, GIVE_FILES, LONGEST_FILE_MESSAGE, readFilePart } from '@/files/saving/givenFiles';
import { GIVEN_BY_FORM } from '@/platform/pages/formsToNowhere';
import { ENDS, keepingStorage } from '@/platform/pages/keptStorage';
import { KEYS_ARE_FREE, textFramePage } from '@/platform/pages/lockedWebPage';
import { MOST_KEPT } from '@/platform/pages/passingStorage';
import { knowingItsPlace, PLACE_OF_PAGE } from '@/platform/pages/placeOfPage';
import { refusedInFrame } from '@/platform/pages/refusedInFrame';
import { SCREEN_SCRIPT } from '@/platform/pages/screenScript';
import { type ChangedItems, changedItems } from '@/platform/pages/storedByPages';
import { watchLinks } from '@/platform/pages/watchLinks';
import { HTML_FIT_SCRIPT, SHRINK_FRAME } from './htmlFitScript';
import { pageMessage } from './pageMessage';
import { BEGIN_SCRIPTS } from './pageScripts';

const policyOf = (directives: Readonly<Record<string, string>>) => {
  const text = Object.entries(directives).map(([name, sources]) => `${name} ${sources}`);
  return `<meta http-equiv="Content-Security-Policy" content="${text.join('; ')}">`;
};

/** `sites`: from where a document may fetch what it shows. With any at all, it can tell them what is typed into it. */
const htmlPolicy = (sites: '' | ' https:') =>
  policyOf({
    'default-src': "'none'",
    'script-src': `'unsafe-inline' 'unsafe-eval' data: blob:${sites}`,
    // Programs that save a page as one file put its parts into such addresses.
    'style-src': `'unsafe-inline' data: blob:${sites}`,
    'img-src': `data: blob:${sites}`,
    'font-src': `data:${sites}`,
    'media-src': `data: blob:${sites}`,
    // Only what it has made itself: a file that it would download is read so.
    'connect-src': 'data: blob:',
    'frame-src': "'none'",
    'object-src': "'none'",
    'base-uri': 'about:',
    'form-action': "'none'",
  });

/** A table needs nothing from outside. */
export const SHEET_POLICY = policyOf({
  'default-src': "'none'",
  'script-src': "'unsafe-inline'",
  'style-src': "'unsafe-inline'",
  'img-src': 'data:',
  'base-uri': "'none'",
  'form-action': "'none'",
});

/** What a page says of itself. */
export type PreviewMessage =
  /** It keeps keys from itself, until it is told that they are free. */
  | { says: 'hears no keys' }
  /** Parts of it lie on other sites, and were not fetched. */
  | { says: 'misses parts' }
  /** It has buttons or fields. */
  | { says: 'can be used' }
  /** Somebody wants to write into a field. */
  | { says: 'wants keys' }
  /** They have, and it would be lost with the page. */
  | { says: 'holds words' }
  /** It has stored what was written. */
  | { says: 'keeps words' }
  /** A part of it fills the page, and may lie over the button that ends that. */
  | { says: 'is covered' }
  | { says: 'is uncovered' }
  | { says: 'leads to'; address: string }
  /** The same for a form, with what was filled in. */
  | { says: 'sends'; address: string }
  | { says: 'gives a file'; part: FilePart }
  | { says: 'stores'; changed: ChangedItems };

const PLAIN = [
  'hears no keys',
  'misses parts',
  'can be used',
  'wants keys',
  'holds words',
  'keeps words',
  'is covered',
  'is uncovered',
] as const;
const LONGEST_ADDRESS = 8000;
/** In that of a letter, each Chinese character takes nine. */
const LONGEST_LETTER = 20 * LONGEST_ADDRESS;
/** All that a page has room for, with the signs that stand for others in it. */
const LONGEST_STORED = 2 * MOST_KEPT;

export function previewMessage(text: string): PreviewMessage | null {
  const message = pageMessage(text, LONGEST_STORED) ?? {};
  const part = text.length <= LONGEST_FILE_MESSAGE && readFilePart(message);
  if (part) return { says: 'gives a file', part };
  const changed = message.says === 'stores' && changedItems(message.changed);
  if (changed) return { says: 'stores', changed };
  const { says, address } = message;
  for (const known of PLAIN) if (says === known) return { says: known };
  if (typeof address !== 'string') return null;
  // Whoever filled in that much is told that it doesn't fit on the screen. So long, its beginning doesn't, either.
  if (says === 'sends') return { says, address: address.slice(0, LONGEST_ADDRESS) };
  const longest = /^mailto:/i.test(address) ? LONGEST_LETTER : LONGEST_ADDRESS;
  return says === 'leads to' && address.length <= longest ? { says, address } : null;
}

/** No policy holds a page back from calling others directly. */
const CALL_NOBODY = `<script>
  for (const name of Object.getOwnPropertyNames(window)) if (/RTC/.test(name)) delete window[name];
</script>`;

/**
 * Browsers have no bridge into their pages: messages go out as they do on the phone. Only there keys are needed to choose
 * from a list or a calendar; only phones keep files, too, from a page that may hear no keys. A page reads well without its
 * own letters, unless they are icons.
 */
const TELL = `<script>{
  const isTyped = 'ReactNativeWebView' in window
    ? ':read-write:not([type^=date]):not([type=month]):not([type=week]):not([type=time]), [type=file]'
    : ':read-write, select';
  window.ReactNativeWebView = window.ReactNativeWebView || { postMessage: (text) => parent.postMessage(text, '*') };
  const tell = (message) => ReactNativeWebView.postMessage(JSON.stringify(message));
  let isWhole = true;
  document.addEventListener('securitypolicyviolation', ({ effectiveDirective, blockedURI }) => {
    const isPart = /^(script|style|img|media)/.test(effectiveDirective) && /^https:/.test(blockedURI);
    if (!isWhole || !isPart || /^https:..fonts\\.(?!.*(icon|symbol))/i.test(blockedURI)) return;
    // Hundreds of pictures would pass for a page that floods the app.
    isWhole = false;
    tell({ says: 'misses parts' });
  });
  addEventListener('load', () => {
    if (document.querySelector('button, input, select, textarea')) tell({ says: 'can be used' });
  });
${GIVEN_BY_FORM}
  const isSent = (by, form, submitter) => givenBy('method', form, submitter).toLowerCase() === by;
  // Mail programs take a plus for one. What is posted is read by people, line by line.
  const letterOf = (fields, isPosted, search) => {
    const parts = isPosted ? { body: fields.map((field) => field.join('=')).join('\\n') } : fields;
    const written = String(new URLSearchParams(parts)).replace(/\\+/g, '%20').replace(/(%0D)?%0A/g, '%0D%0A');
    return isPosted && search ? search + '&' + written : written;
  };
  // One that searches another site leads there, as a link does, and others begin a mail. No address may hold a password.
  const offer = (form, submitter) => {
    const { href } = Object.assign(document.createElement('a'), { href: givenBy('action', form, submitter) });
    const isLetter = /^mailto:/.test(href);
    const isPosted = isSent('post', form, submitter);
    if (!(isLetter || (/^https:/.test(href) && !isPosted)) || form.querySelector('[type=password]')) return;
    const address = new URL(href);
    const fields = Array.from(new FormData(form, submitter), ([name, value]) => [name, value.name ?? value]);
    address.search = isLetter ? letterOf(fields, isPosted, address.search) : new URLSearchParams(fields);
    tell({ says: 'sends', address: address.href });
  };
  // Its own scripts hear of a form that is sent. Sending it would leave the frame empty, unless it only closes a window inside.
  addEventListener('submit', (event) => {
    const { target: form, submitter } = event;
    if (isSent('dialog', form, submitter)) return;
    // They may fill in more, or keep it.
    if (!event.isTrusted) return setTimeout(() => event.cancelable && !event.defaultPrevented && offer(form, submitter));
    event.preventDefault();
    event.stopImmediatePropagation();
    // One that is stopped already wouldn't tell whether they stop it.
    form.dispatchEvent(new event.constructor(event.type, event));
  }, true);
  Object.defineProperty(HTMLFormElement.prototype, 'submit', { value() { offer(this); } });
  // The frame may open no window.
  window.open = (place) => {
    const { href: address } = Object.assign(document.createElement('a'), { href: place });
    tell({ says: 'leads to', address });
    return null;
  };
  addEventListener('fullscreenchange', () => {
    const part = document.fullscreenElement;
    tell({ says: part && !part.matches('html, body') ? 'is covered' : 'is uncovered' });
  }, true);
  const hearTap = (place) => {
    if (place.matches?.(isTyped)) tell({ says: 'wants keys' });
  };
  // Many pages go into a field by themselves.
  for (const tap of ['mousedown', 'click'])
    addEventListener(tap, (event) => hearTap(event.composedPath()[0]), true);
  // Buttons that open a file mostly press a field that nobody sees.
  const { click } = HTMLInputElement.prototype;
  HTMLInputElement.prototype.click = function () {
    hearTap(this);
    click.call(this);
  };
  ${watchLinks(`(event, place, address) => {
    const isFile = /^(blob|data):/.test(place) && event.composedPath().some((one) => one.hasAttribute?.('download'));
    if (/^\\s*javascript:/i.test(place) || isFile) return;
    // The page hears of it, too. The browser would keep such a jump when the page is gone.
    const followInside = (heard) => {
      if (heard !== event || event.defaultPrevented) return;
      event.preventDefault();
      if (place.startsWith('#')) location.replace('about:srcdoc' + place);
      else placeOfPage.href = place;
    };
    if (/^[#?]/.test(place)) return addEventListener('click', followInside, { once: true });
    event.preventDefault();
    tell({ says: 'leads to', address });
  }`)}
}</script>`;

/**
 * A page that keeps the app busy while a field is touched would hear all that is typed meanwhile: the app takes the keys
 * back too late. Only those that move pass. Strict, so that no page gets hold of a listener and takes it away.
 */
const HEAR_NO_KEYS = `<script>'use strict'; {
  const { apply } = Reflect;
  const { getSelection } = window;
  const { removeAllRanges } = Selection.prototype;
  const { preventDefault, stopImmediatePropagation } = Event.prototype;
  // Texts would reach it without any event.
  delete window.EditContext;
  const { get: senderOf } = Object.getOwnPropertyDescriptor(MessageEvent.prototype, 'source');
  const { get: textOf } = Object.getOwnPropertyDescriptor(MessageEvent.prototype, 'data');
  const app = parent.parent;
  let areFree = false;
  let touched;
  addEventListener('click', (event) => { [touched] = event.composedPath(); }, true);
  addEventListener('message', (event) => {
    if (!event.isTrusted || apply(senderOf, event, []) !== app) return;
    if (apply(textOf, event, []) !== '${KEYS_ARE_FREE}') return;
    areFree = true;
    // Who has just allowed it types in the field that they had touched, or plays on.
    if (!touched) return;
    window.focus();
    touched.focus?.({ preventScroll: true });
  });
  ReactNativeWebView.postMessage('{"says":"hears no keys"}');
  const { get: keyOf } = Object.getOwnPropertyDescriptor(KeyboardEvent.prototype, 'key');
  const moving = { __proto__: null, Escape: 1, Tab: 1, Enter: 1, ArrowUp: 1, ArrowDown: 1, PageUp: 1, PageDown: 1 };
  const refuse = (event) => {
    // Pages press keys of their own, as on a keypad.
    if (areFree || !event.isTrusted) return;
    apply(preventDefault, event, []);
    apply(stopImmediatePropagation, event, []);
  };
  const hearKey = (event) => (event.isTrusted && apply(keyOf, event, []) in moving) || refuse(event);
  // Phones, and whoever writes Chinese, compose their words. Nothing holds that back, so it finds no place to write.
  const refuseWord = (event) => {
    refuse(event);
    if (!areFree && event.isTrusted) apply(removeAllRanges, apply(getSelection, window, []), []);
  };
  for (const type of ['keydown', 'keypress', 'keyup']) addEventListener(type, hearKey, true);
  for (const type of ['compositionstart', 'compositionupdate']) addEventListener(type, refuseWord, true);
  for (const type of ['beforeinput', 'textInput', 'paste']) addEventListener(type, refuse, true);
}</script>`;

/** Said by a page that has heard that it goes, before it stores anything. */
export const HEARS_END = 'hears its end';

/** As browsers do for a site. `stored`: what was there before, as JSON. */
const keepStored = (stored: string) => `<script>'use strict'; {
  const host = ReactNativeWebView;
  let written;
  // Numbers and choices: three are soon there again, as in a calculator.
  const small = new Set();
  // Whoever has only looked for something misses nothing.
  const isSearch = ({ type, id, name, placeholder, ariaLabel }) =>
    /search|filter|搜|查找|筛|篩/i.test(String([type, id, name, placeholder, ariaLabel]).replace(/research/gi, ''));
  const textOf = ({ value, innerText }) => value ?? innerText;
  addEventListener('input', (event) => {
    const [field] = event.composedPath();
    const isText = field.matches(':read-write');
    if (!event.isTrusted || !(isText || field.matches('select, [type=radio], [type=checkbox]')) || isSearch(field)) return;
    if (isText) written = field;
    const isSmall = !isText || /^[-+\\d.,:%\\s]{0,12}$/.test(textOf(field));
    if (isSmall) small.add((field.type === 'radio' && field.name) || field);
    if (!isSmall || small.size > 3) host.postMessage('{"says":"holds words"}');
  }, true);
  const withoutMarks = (text) => text.replace(/["\\\\]/g, '');
  // Pages have many ways to store what was chosen.
  const lastLine = (field) => (field ? withoutMarks(textOf(field)).trim().split('\\n').pop() : '');
  const tellStored = (changed) => {
    host.postMessage('{"says":"stores","changed":' + changed + '}');
    if (!(written || small.size) || !withoutMarks(changed).includes(lastLine(written))) return;
    written = undefined;
    small.clear();
    host.postMessage('{"says":"keeps words"}');
  };
  const answer = (words) => host.postMessage(words);
  addEventListener('${ENDS}', () => answer('${HEARS_END}'));
${keepingStorage(`[${stored},{}]`)}
}</script>`;

/** Ours holds. With its own, a page would forbid what begins its buttons here. */
const withoutPolicy = (document: string) =>
  document.replace(/(<meta\b[^<>]*\shttp-equiv\s*=\s*["']?)content-security-policy/gi, '$1none');

/** Without it the frame takes a jump within the document for one to the app's own page, and is refused it. */
const ITSELF = '<base href="about:srcdoc">';

/**
 * A document as a page, in a frame that can go nowhere. It fetches nothing from elsewhere unless the user wants that.
 * Even so it can name a site to the browser, which looks for it before it refuses: what is typed must not reach it.
 */
export const htmlPreviewPage = (document: string, withOtherSites = false, stored = '{}'): string =>
  textFramePage(
    `<!doctype html>${ITSELF}${CALL_NOBODY}${TELL}${HEAR_NO_KEYS}${keepStored(stored)}${refusedInFrame()}${PLACE_OF_PAGE}<script>${GIVE_FILES}${SCREEN_SCRIPT}</script>${HTML_FIT_SCRIPT}${BEGIN_SCRIPTS}${htmlPolicy(withOtherSites ? ' https:' : '')}${knowingItsPlace(withoutPolicy(document))}`,
    false,
    SHRINK_FRAME,
  );
