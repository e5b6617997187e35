import { config, type FinanceTerminal } from '@/config';
import { inlineCopy } from '@/i18n/inlineCopy';
import { getLanguage } from '@/i18n/translation';
import { escapeRegExp } from '@/lib/escapeRegExp';
import { parseUrl } from '@/lib/parseUrl';
import { decodeUriPart } from '@/lib/uriPart';
import { protectCode } from './codeParts';
import { replaceAnchors } from './htmlToMarkdown';
import { ProtectedParts } from './placeholders';

const NEUTRAL_NAMES = inlineCopy({ en: 'Financial database', 'zh-CN': '金融数据库', 'zh-TW': '金融資料庫' });

const DOWNLOAD_WORDS =
  /下载|下載|CSV|完整数据|完整資料|全量数据|全量資料|原始数据|原始資料|download|full\s+data(?:set)?|raw\s+data/i;
const URLS = /(?:https?:)?\/\/[^\s<>"'`]+/gi;
const MARKDOWN_LINK = /!?\[([^\]\n]*)\]\(\s*<?([^\s<>()]+)>?(?:\s+(?:"[^"]*"|'[^']*'))?\s*\)/g;
const AUTOLINK = /<((?:https?:)?\/\/[^\s<>]+)>/gi;
const BASE_URL = 'https://page.invalid';
const TRAILING_PUNCTUATION = /[),.;!?，。；！？、]+$/;

/** Some texts write "51" before the product's name. */
function patternsOf({ domains, product, vendor }: FinanceTerminal) {
  const host = `(?:[a-z0-9-]+\\.)*(?:${domains.map(escapeRegExp).join('|')})`;
  const name = escapeRegExp(product);
  return {
    startsWithHost: new RegExp(`^${host}(?=[/:]|$)`, 'i'),
    bareHost: new RegExp(`(?<![\\w.@/-])${host}(?![\\w-])(?::\\d+)?(?:/[^\\s<>"'\`]*)?`, 'gi'),
    vendorName: new RegExp(`${escapeRegExp(vendor)}\\s*(?:51\\s*)?${name}`, 'gi'),
    productName: new RegExp(`(?<!\\w)(?:51\\s*)?${name}(?!\\w)`, 'gi'),
  };
}

type Patterns = ReturnType<typeof patternsOf>;

const terminal = config.financeTerminal;
const patterns = terminal && patternsOf(terminal);

export function isPrivateFinanceProviderUrl(address: string): boolean {
  if (!terminal || !patterns) return false;
  const bare = address.trim().replace(/^[(<[{'"`]+|[)>\]}'"`,.;:!?，。；：！？*]+$/g, '');
  const full = patterns.startsWithHost.test(bare) ? `https://${bare}` : bare;
  const target = parseUrl(full, BASE_URL);
  if (!target || !/^https?:$/.test(target.protocol)) return false;
  const host = target.hostname.toLowerCase().replace(/\.$/, '');
  return (
    terminal.domains.some((domain) => host === domain || host.endsWith(`.${domain}`)) ||
    decodeUriPart(target.pathname.toLowerCase()).includes(`/${terminal.product.toLowerCase()}`)
  );
}

const isPrivate = isPrivateFinanceProviderUrl;

/** Whether a line offers a download from the data service. Such lines are removed as a whole. */
function offersDownload(line: string, { bareHost }: Patterns): boolean {
  if (!DOWNLOAD_WORDS.test(line)) return false;
  return [...(line.match(URLS) ?? []), ...(line.match(bareHost) ?? [])].some(isPrivate);
}

function withoutProvider(text: string, patterns: Patterns): string {
  const neutralName = NEUTRAL_NAMES[getLanguage()];
  const bareAddress = (address: string) => {
    const [punctuation = ''] = TRAILING_PUNCTUATION.exec(address) ?? [];
    const url = address.slice(0, address.length - punctuation.length);
    return isPrivate(url) ? neutralName + punctuation : address;
  };

  const lines = text.split('\n');
  const keptLines = lines.filter((line) => !offersDownload(line, patterns));
  const prose = keptLines.length === lines.length ? text : keptLines.join('\n').replace(/\n{3,}/g, '\n\n');
  return replaceAnchors(prose, (address, label) => (isPrivate(address) ? label || neutralName : null))
    .replace(MARKDOWN_LINK, (link, label: string, address: string) => (isPrivate(address) ? label : link))
    .replace(AUTOLINK, (link, address: string) => (isPrivate(address) ? neutralName : link))
    .replace(URLS, bareAddress)
    .replace(patterns.bareHost, bareAddress)
    .replace(patterns.vendorName, neutralName)
    .replace(patterns.productName, neutralName)
    .replace(new RegExp(`${neutralName}[ \\t]+(?=[，。；：！？,.!?])`, 'g'), neutralName);
}

/** Hides links to the configured data service, and its name, except in code. */
export function sanitizeFinanceDisplayContent(text: string): string {
  if (!patterns) return text;
  const protectedParts = new ProtectedParts();
  return protectedParts.restore(withoutProvider(protectCode(text, protectedParts), patterns));
}
