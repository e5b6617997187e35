import { parseUrl } from '@/lib/parseUrl';
import { decodeUriPart, encodeUriPart } from '@/lib/uriPart';

/** What a search result says about its link. It takes precedence over what the URL says. */
export type PlatformHint = {
  platformId?: string | null;
  id?: string | number | null;
  video?: boolean;
  resultKind?: string | null;
};

type Item = { id: string; video: boolean; isUser: boolean };

type Platform = {
  id: string;
  domains: readonly string[];
  user?: RegExp;
  item: RegExp;
};

/**
 * The patterns are matched against host, path and query. They start at the host, so that an id somewhere else
 * in the URL isn't taken for an item.
 */
const PLATFORMS: readonly Platform[] = [
  {
    id: 'xiaohongshu',
    domains: ['xiaohongshu.com', 'xhslink.com'],
    user: /^[^/]+\/user\/profile\/([\w-]+)/,
    item: /^[^/]+\/(?:explore|(?:discovery\/)?item)\/(\w+)/,
  },
  {
    id: 'douyin',
    domains: ['douyin.com', 'iesdouyin.com'],
    user: /^[^/]+\/(?:share\/)?user\/([^/?]+)/,
    item: /^[^/]+\/(?:share\/)?video\/(\d+)/,
  },
  { id: 'jd', domains: ['item.jd.com', 'item.m.jd.com'], item: /^[^/]+\/(?:product\/)?(\d+)\.html/ },
  {
    id: 'taobao',
    domains: ['taobao.com', 'tmall.com'],
    // Each shop has a subdomain of its own, which must not be taken for an item.
    item: /^(?:item|world|(?:chaoshi\.)?detail|(?:h5\.|detail\.)?m)\.[a-z]+\.com\/(?:[\w/]+\/)?(?:item|detail)\.html?\?(?:[^?]*?&)?id=(\d+)/,
  },
  {
    id: 'bilibili',
    domains: ['bilibili.com'],
    user: /^space\.bilibili\.com(?:\/(\d+))?/,
    item: /^[^/]+\/video\/(\w+)/,
  },
  { id: 'weibo', domains: ['weibo.com', 'weibo.cn'], item: /^[^/]+\/(?:detail|status)\/(\w+)/ },
  { id: 'zhihu', domains: ['zhihu.com'], item: /^[^/]+\/(?:question\/\d+\/)?answer\/(\d+)/ },
  {
    id: 'kuaishou',
    domains: ['kuaishou.com'],
    user: /^[^/]+\/profile\/([^/?]+)/,
    item: /^[^/]+\/short-video\/(\w+)/,
  },
  {
    id: 'youtube',
    domains: ['youtube.com', 'youtu.be'],
    user: /^[^/]+\/(?:channel\/([\w-]+)|@([^/?]+))/,
    item: /^(?:youtu\.be\/|[^/]+\/(?:shorts|embed)\/|[^/]+\/watch\/?\?(?:[^?]*?&)?v=)([\w-]+)/,
  },
];

const xiaohongshu = ({ id, video, isUser }: Item) =>
  `xhsdiscover://${isUser ? 'user' : video ? 'video_feed' : 'item'}/${id}`;
const douyin = ({ id }: Item) => `snssdk1128://aweme/detail/${id}`;
const onlyItems = (link: (item: Item) => string) => (item: Item) => (item.isUser ? '' : link(item));

const jdProduct = ({ id }: Item) => {
  const params = JSON.stringify({ category: 'jump', des: 'productDetail', skuId: decodeURIComponent(id) });
  return `openapp.jdmobile://virtual?params=${encodeURIComponent(params)}`;
};

const APP_LINKS = new Map<string, (item: Item) => string>([
  ['xiaohongshu', xiaohongshu],
  ['xiaohongshu_pgy', xiaohongshu],
  ['douyin', onlyItems(douyin)],
  ['douyin_ec', douyin],
  ['kuaishou', onlyItems(({ id }) => `kwai://work/${id}`)],
  ['weibo', ({ id }) => `sinaweibo://detail?mblogid=${id}`],
  ['bilibili', onlyItems(({ id }) => `bilibili://video/${id}`)],
  ['zhihu', ({ id }) => `zhihu://answers/${id}`],
  ['taobao', ({ id }) => `taobao://item.taobao.com/item.htm?id=${id}`],
  ['jd', jdProduct],
  ['youtube', onlyItems(({ id }) => `vnd.youtube://watch?v=${id}`)],
]);

const firstGroup = (match: RegExpExecArray | null) => match?.slice(1).find(Boolean) ?? '';

function platformItemOf(address: string): { platformId: string; id: string; resultKind: string } | null {
  const target = /^https?:/i.test(address) ? parseUrl(address) : null;
  if (!target) return null;
  const isAt = (domain: string) => target.hostname === domain || target.hostname.endsWith(`.${domain}`);
  const platform = PLATFORMS.find(({ domains }) => domains.some(isAt));
  if (!platform) return null;
  const page = target.hostname + target.pathname + target.search;
  const user = platform.user?.exec(page) ?? null;
  return user
    ? { platformId: platform.id, id: firstGroup(user), resultKind: 'user' }
    : { platformId: platform.id, id: firstGroup(platform.item.exec(page)), resultKind: '' };
}

/** OpenRice has changed its URLs: old ones need a dash to work. */
export function normalizePlatformUrl(address: string): string {
  const trimmed = address.trim();
  const host = parseUrl(trimmed)?.hostname ?? '';
  return /(?:^|\.)openrice\.com$/.test(host) ? trimmed.replace(/\/hongkong\/r\//i, '/hongkong/r-') : trimmed;
}

/** Only links to the ticket search open the app of China's railway. */
export const rail12306AppUrl = (address: string): string =>
  /^https:\/\/kyfw\.12306\.cn(?::443)?\/otn\/leftTicket\/init(?:$|[?#])/i.test(address.trim())
    ? 'cn.12306://'
    : '';

/** Encodes the id, so that it can't add anything else to the deep link. */
const encodedId = (id: string) => encodeUriPart(decodeUriPart(id));

/** A deep link that opens the item in the platform's app; "" if there is none. */
export function platformAppUrl(address: string, hint: PlatformHint = {}): string {
  const found = platformItemOf(address);
  const platformId = hint.platformId || found?.platformId || '';
  if (platformId === 'rail12306') return rail12306AppUrl(address);
  const hintId = String(hint.id ?? '');
  const id = hintId && !/^https?:\/\//i.test(hintId) ? hintId : (found?.id ?? '');
  const isUser = (hint.resultKind || found?.resultKind) === 'user';
  return id
    ? (APP_LINKS.get(platformId)?.({ id: encodedId(id), video: hint.video === true, isUser }) ?? '')
    : '';
}

export const opensNativeApp = (address: string, hint?: PlatformHint): boolean =>
  platformAppUrl(normalizePlatformUrl(address), hint) !== '';
