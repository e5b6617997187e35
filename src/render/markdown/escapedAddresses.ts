import type { MarkdownIt, StateInline } from 'markdown-it';

/** What has no blank for longer is no address, and would be read anew at each of its colons. */
const LONGEST = 2000;
const BEHIND_SCHEME = new RegExp(`(?<=(?<![a-z\\d+.-])(https?))://\\S{1,${LONGEST}}`, 'iy');
/** As they are written: one that is escaped takes two. */
const SIGNS = /\\[!-/:-@[-`{-~]|\S/g;

const readSigns = (written: readonly string[]) => written.map((sign) => sign.at(-1)).join('');

function linkEscaped(state: StateInline, silent: boolean): boolean {
  const { md, src, pos } = state;
  if (src[pos] !== ':' || state.linkLevel > 0) return false;
  BEHIND_SCHEME.lastIndex = pos;
  const [written = '', scheme = ''] = BEHIND_SCHEME.exec(src) ?? [];
  if (!written.includes('\\')) return false;
  const signs = written.match(SIGNS) ?? [];
  const address = signs.slice(0, 1 + md.linkify.testSchemaAt(readSigns(signs), 'https:', 1));
  if (!address.some((sign) => sign.length > 1)) return false;
  if (!silent) {
    const url = scheme + readSigns(address);
    state.pending = state.pending.slice(0, -scheme.length);
    state.push('link_open', 'a', 1).attrs = [['href', md.normalizeLink(url)]];
    state.push('text', '', 0).content = md.normalizeLinkText(url);
    state.push('link_close', 'a', -1);
  }
  state.pos += address.join('').length;
  return true;
}

const ESCAPED_SIGN = /\\([!#-&(-/:-@[\]-`{-~])/y;

/** No name of a mailbox is longer. */
const REST_OF_MAILBOX = /(?<=\w)(?:\\[_.+-]|[\w.+-]){1,64}@\w/y;

/** Those of mails and behind "www." are looked for when the text is read: until then, their signs stay together. */
function keepTogether(state: StateInline, silent: boolean): boolean {
  if (silent || state.src[state.pos] !== '\\') return false;
  ESCAPED_SIGN.lastIndex = state.pos;
  const [written = '', sign] = ESCAPED_SIGN.exec(state.src) ?? [];
  REST_OF_MAILBOX.lastIndex = state.pos;
  const isInAddress = REST_OF_MAILBOX.test(state.src) || /www\.\S*$/i.test(state.pending.slice(-LONGEST));
  if (!sign || !isInAddress) return false;
  state.pending += sign;
  state.pos += written.length;
  return true;
}

/** In an address, too, an escaped sign is that sign: "https://a.com/my\_file". */
export function linkEscapedAddresses({ inline }: MarkdownIt): void {
  inline.ruler.before('linkify', 'linkify_escaped', linkEscaped);
  inline.ruler.before('escape', 'escape_in_address', keepTogether);
}
