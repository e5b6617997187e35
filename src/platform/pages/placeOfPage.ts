import { HISTORY_OF_PAGE } from './historyOfPage';
import { textsOfScript } from './textsOfScript';

/** After the last sign of a tag, or the first quote of an attribute. */
const beginOfCode = (part: string) => part.search(part.startsWith('<') ? />/ : /["']/) + 1;

const SCRIPTS =
  /<script\b.*?(?:<\/script>|$)|\bon[a-z]+\s*=\s*(?:"[^"]*"|'[^']*')|\bhref\s*=\s*(?:"javascript:[^"]*"|'javascript:[^']*')/gis;

/**
 * What stands in a tag is a name there. "self" may be a worker, which leads nowhere. Whether any other owner is the window
 * shows only when the script runs.
 */
const PLACE =
  /(?<![\w$.])(?:(?:window|globalThis|document(?:\.defaultView)?)\.location\b|self\.location(?=\s*=(?!=))|([\w$]{1,20})\.location(?=\.(?:href\s*=(?!=)|(?:assign|reload)\(|replace\([^,()]*\)))|location(?=\s*=(?![=>]))(?<!<[a-zA-Z](?:[^;>]|=>){0,200}[\s:]location)|location(?=\.(?:(?:href|hash|origin|protocol|host|hostname|pathname|assign|reload)\b|search\b(?!\()|replace\([^,()]*\))))/g;

/** Comes before what a text says that will be run: scripts make buttons, too. */
const WILL_RUN = /(?:\b(?:on[a-z]+|href)\s*=\s*\\?|\bsetTimeout\(\s*)(?:"[^"]*|'[^']*)$/i;
const LONGEST_BEFORE = 200;

/**
 * A variable or parameter with this name, or what may be one: a script that has lost its own no longer runs, and one that
 * isn't led elsewhere only stays where it is.
 */
const OWN_LOCATION = new RegExp(
  [
    /(?<![\w$.])(?:let|const|var|function|class|import|as)\s+location(?![\w$])/,
    /(?<![\w$.])location\s*=>/,
    /[(,]\s*location\s*\)\s*(?:=>|\{)/,
    /\(\s*location\s*,/,
    /\((?<!(?:=>|&&|\|\|)\s*\()\s*location\s*=(?!=)/,
    /\{\s*location\s*[,}]/,
    /(?:(?:[,[]|(?<!javascript|\bdefault|\bcase\s[^:;{}]{1,99}):)(?:\s*\{)?|(?:\(|\b(?:let|const|var))\s*\{|\.{3})\s*location(?![\w$]|\s*(?:[.?()[!<>&|+*/%:-]|==))/,
  ]
    .map(({ source }) => source)
    .join('|'),
);

/** Often the object that a function belongs to. */
const OWN_SELF = new RegExp(OWN_LOCATION.source.replaceAll('location', 'self'));

const BRACES_AND_ORDERS = /\bclass(?:\s+[\w$.]+){0,3}\s*\{|[{}]|(?<![\w$.])location\s*=/g;

/** In a class, what looks like an order is a field. */
function hasField(code: string): boolean {
  const ofClass: boolean[] = [];
  for (const [sign] of code.matchAll(BRACES_AND_ORDERS)) {
    if (sign === '}') ofClass.pop();
    else if (sign.endsWith('{')) ofClass.push(sign !== '{');
    else if (ofClass.at(-1)) return true;
  }
  return false;
}

/** `begin`: where its code does. */
export function ledScript(script: string, begin = 0): string {
  if (!script.includes('location', begin)) return script;
  const texts = Array.from(textsOfScript(script, begin));
  const parts = texts.map(({ start }, nth) => script.slice(texts[nth - 1]?.end ?? begin, start));
  const code = [...parts, script.slice(texts.at(-1)?.end ?? begin)].join(' ');
  const own = [
    (OWN_LOCATION.test(code) || hasField(code)) && 'location',
    OWN_SELF.test(code) && 'self.location',
  ];
  let nth = 0;
  return script.replace(PLACE, (place, owner: string | undefined, at: number) => {
    while ((texts[nth]?.end ?? at + 1) <= at) nth += 1;
    const isSaid = (texts[nth]?.start ?? at + 1) <= at;
    const isLeft = isSaid
      ? !WILL_RUN.test(script.slice(Math.max(begin, at - LONGEST_BEFORE), at))
      : own.includes(place);
    // Whose it is shows only when the script runs.
    if (isLeft && !isSaid && place === 'location' && script[at + place.length] === '.')
      return 'window.placeIn({ location })';
    if (isLeft) return place;
    return owner ? `window.placeIn(${owner})` : 'window.placeOfPage';
  });
}

/**
 * Nobody can replace the "location" of a page, and in a frame that may go nowhere it is no use. So the page's own scripts
 * are led to another one.
 */
export const knowingItsPlace = (html: string): string =>
  html.replace(SCRIPTS, (part) => ledScript(part, beginOfCode(part)));

const REFRESH = /(<meta\b[^<>]*?)\bhttp-equiv(?=\s*=\s*["']?refresh\b)/gi;

/** The same for a page that leads on by itself, after a while. */
export const refreshingItself = (html: string): string => html.replace(REFRESH, '$1data-refresh');

/** Comes after `REFUSED_IN_FRAME`: timers wait there until a question is answered, as pages expect before they leave. */
export const PLACE_OF_PAGE = `<script>{${HISTORY_OF_PAGE}
  const isFile = ({ protocol }) => protocol === 'file:';
  const follow = (given) => setTimeout(() => {
    const page = here();
    const address = ofPage(given);
    const next = new URL(address, page);
    if (String(address) === page.href) return begin(page.href);
    if (next.hash && next.href.split('#')[0] === page.href.split('#')[0]) return jump(next.hash);
    // No other page is to be had there, but the same one with something else in its address.
    if (isFile(next) && next.pathname === page.pathname) return begin(next.href);
    const link = Object.assign(document.createElement('a'), { href: address });
    document.documentElement.append(link);
    // Whoever leads on from any click would do so again.
    link.dispatchEvent(new MouseEvent('click', { cancelable: true }));
    link.remove();
  });
  // Nobody hears of a click on a link that stands nowhere in the page, and it would leave the frame empty.
  const lead = (event) => {
    const { currentTarget: link } = event;
    if (link.isConnected || event.defaultPrevented || !link.href) return;
    event.preventDefault();
    follow(link.href);
  };
  const hearOf = (link) => {
    if (link instanceof HTMLAnchorElement && !link.isConnected) link.addEventListener('click', lead, { once: true });
  };
  const { click } = HTMLElement.prototype;
  HTMLElement.prototype.click = function () {
    hearOf(this);
    click.call(this);
  };
  const { dispatchEvent: dispatch } = EventTarget.prototype;
  EventTarget.prototype.dispatchEvent = function (event) {
    hearOf(this);
    // Most that scripts make can't be stopped.
    const isHeld = event?.type === 'click' && !event.cancelable && this.closest?.('a');
    const held = isHeld && new MouseEvent('click', { bubbles: event.bubbles, cancelable: true });
    return dispatch.call(this, held || event);
  };
  class Place {
    get href() { return here().href; }
    set href(address) { follow(address); }
    get hash() { return location.hash; }
    set hash(name) {
      const { hash } = Object.assign(here(), { hash: name });
      if (hash !== location.hash) jump(hash);
    }
    assign(address) { follow(address); }
    replace(address) { follow(address); }
    reload() { follow(this.href); }
    toString() { return this.href; }
  }
  for (const name of ['origin', 'protocol', 'host', 'hostname', 'port', 'pathname', 'search'])
    Object.defineProperty(Place.prototype, name, {
      get() { return name === 'origin' && isFile(here()) ? 'file://' : here()[name]; },
      set(part) { follow(Object.assign(here(), { [name]: part })); },
    });
  const place = new Place();
  Object.defineProperty(window, 'placeOfPage', { get: () => place, set: follow });
  window.placeIn = (owner) => (owner.location === location ? place : owner.location);
  addEventListener('DOMContentLoaded', () => {
    const order = document.querySelector('meta[data-refresh]')?.content;
    const [, seconds, address] = /^\\s*([\\d.]+)[\\s;,]*(?:url\\s*=\\s*)?["']?([^"']*)/i.exec(order) ?? [];
    if (seconds) setTimeout(() => follow(address?.trim() || place.href), seconds * 1000);
  });
}</script>`;
