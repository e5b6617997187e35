/*
 * Finds the platform that a free-form name refers to and supplies its names, colour, letters and
 * logo. The table is built once through brand(), which derives the match names from the id and the
 * display names. matchPlatformBrand normalises the name, looks for a whole match in the entire
 * table, then for a partial one, and withLogo adds the logo to what was found. The order of the
 * table is part of the logic, because the first hit wins.
 */
import { memoize } from '@/lib/memoize';
import type { BrandLogo } from '@/ui/icons/sanitizeBrandSvg';
import { PLATFORM_LOGOS } from './platformLogos';

export type PlatformBrand = {
  /**
   * Must be unique. It also finds the logo in PLATFORM_LOGOS and, in lower case, is one of the
   * names that match, so renaming it changes both.
   */
  id: string;
  name_zh: string;
  name_tw: string;
  name_en: string;
  /** `c`: colour of the brand's tile. `g`: letters for a brand without a logo. */
  c: string;
  g: string;
  /** Names that must match as a whole. */
  keys: readonly string[];
  /** Names that may also be part of a longer text. */
  sub: readonly string[];
};

/**
 * A single string serves as the name in all three languages, as for "TikTok".
 */
type Names = string | readonly [zh: string, tw: string, en: string];

/**
 * Builds one table entry. Only the id and display names are put into lower case here; aliases and
 * sub must already be written that way, because they are compared with a lower-case name and would
 * otherwise never match.
 */
function brand(
  id: string,
  names: Names,
  c: string,
  g: string,
  { aliases = [], sub }: { aliases?: readonly string[]; sub?: readonly string[] } = {},
): PlatformBrand {
  const [name_zh, name_tw, name_en] = typeof names === 'string' ? [names, names, names] : names;
  const ownNames = [id, name_en, name_zh, name_tw].map((name) => name.toLowerCase());
  // The set removes names that are the same in several languages. For weibo, the four names
  // "weibo", "weibo", "微博" and "微博" leave two keys.
  const keys = [...new Set([...ownNames, ...aliases])];
  // Without a sub of its own, a brand matches by any of its keys inside a longer text. Giving sub
  // replaces that list instead of adding to it, which is how short names are kept to whole
  // matches: "red" means xiaohongshu only when it stands alone, otherwise "reddit posts" would
  // match it as well. The same holds for "x", which is part of many words.
  return { id, name_zh, name_tw, name_en, c, g, keys, sub: sub ?? keys };
}

/** The first match counts, so a longer name stands before a shorter one that it contains. */
export const PLATFORM_BRANDS: readonly PlatformBrand[] = [
  brand('xiaohongshu_pgy', ['小红书蒲公英', '小紅書蒲公英', 'RED Pugongying'], '#FF2442', '蒲', {
    sub: ['pugongying', '蒲公英'],
  }),
  brand('xiaohongshu', ['小红书', '小紅書', 'RedNote'], '#FF2442', '红', {
    aliases: ['red', 'xhs'],
    sub: ['rednote', 'xiaohongshu', '小红书'],
  }),
  brand('douyin_xingtu', ['抖音星图', '抖音星圖', 'Douyin Xingtu'], '#FE2C55', '星', {
    sub: ['xingtu', '星图'],
  }),
  brand('douyin_ec', ['抖音电商', '抖音電商', 'Douyin E-commerce'], '#1557FF', '店', {
    sub: ['douyin_ec', '抖音电商'],
  }),
  brand('douyin', ['抖音', '抖音', 'Douyin'], '#161823', '抖'),
  brand('weibo', ['微博', '微博', 'Weibo'], '#E6162D', '微'),
  brand('bilibili', ['哔哩哔哩', '嗶哩嗶哩', 'Bilibili'], '#00A1D6', 'B', {
    sub: ['bilibili', 'b站', '哔哩'],
  }),
  brand('kuaishou', ['快手', '快手', 'Kuaishou'], '#FF4906', '快'),
  brand('zhihu', ['知乎', '知乎', 'Zhihu'], '#0084FF', '知'),
  brand('weixin_channels', ['微信视频号', '微信視頻號', 'WeChat Channels'], '#07C160', '视', {
    sub: ['channels', 'weixin_channels', '视频号'],
  }),
  brand('weixin', ['微信公众号', '微信公眾號', 'WeChat'], '#07C160', '信', {
    sub: ['wechat', 'weixin', '公众号', '微信'],
  }),
  brand('toutiao', ['今日头条', '今日頭條', 'Toutiao'], '#F04142', '头', { sub: ['toutiao', '头条'] }),
  brand('douban', ['豆瓣', '豆瓣', 'Douban'], '#2D963D', '豆'),
  brand('youku', ['优酷', '優酷', 'Youku'], '#F2F2F7', '优', { sub: ['youku', '优酷'] }),
  brand('qq_huxuan', ['QQ 互选', 'QQ 互選', 'QQ Huxuan'], '#1EBAFC', '互', { sub: ['huxuan', '互选'] }),
  brand('taobao', ['淘宝', '淘寶', 'Taobao / Tmall'], '#E94F20', '淘', {
    sub: ['taobao', 'tmall', '天猫', '淘宝'],
  }),
  brand('jd', ['京东', '京東', 'JD.com'], '#E1251B', '京', { sub: ['jd', '京东'] }),
  brand('1688', '1688', '#FF5A00', '16'),
  brand('xianyu', ['闲鱼', '閒魚', 'Xianyu'], '#FF9A00', '闲', { sub: ['xianyu', '闲鱼'] }),
  brand('dewu', ['得物', '得物', 'Dewu / Poizon'], '#16A5AF', '得', { sub: ['dewu', 'poizon', '得物'] }),
  brand('tiktok_shop', 'TikTok Shop', '#111111', 'TS'),
  brand('tiktok', 'TikTok', '#000000', 'TT'),
  brand('instagram', 'Instagram', '#E4405F', 'IG', { aliases: ['ig', 'ins'], sub: ['instagram'] }),
  brand('youtube', 'YouTube', '#FF0000', 'YT', { sub: ['youtube', '油管'] }),
  brand('twitter', 'X', '#111111', 'X', { aliases: ['twitter / x'], sub: ['twitter', '推特'] }),
  brand('facebook', 'Facebook', '#0866FF', 'f', { aliases: ['fb'], sub: ['facebook', '脸书'] }),
  brand('reddit', 'Reddit', '#FF4500', 'R'),
  brand('amazon', ['亚马逊', '亞馬遜', 'Amazon'], '#FF9900', 'a', { sub: ['amazon', '亚马逊'] }),
  brand('imdb', 'IMDb', '#F5C518', 'IM'),
  brand('amap', ['高德地图', '高德地圖', 'Amap'], '#0086FF', '高'),
  brand('rail12306', ['铁路12306', '鐵路12306', 'China Railway 12306'], '#0F5EA8', '铁'),
  brand('uber', 'Uber', '#000000', 'U'),
  brand('didi', ['滴滴出行', '滴滴出行', 'DiDi'], '#FF7D41', '滴'),
  brand('whatsapp', 'WhatsApp', '#25D366', 'W'),
  brand('netease_music', ['网易云音乐', '網易雲音樂', 'NetEase Cloud Music'], '#D43C33', '云', {
    sub: ['netease cloud music', 'netease music', '網易雲音樂', '网易云音乐'],
  }),
  brand('qq_music', ['QQ音乐', 'QQ音樂', 'QQ Music'], '#31C27C', '乐', {
    sub: ['qq music', 'qq音乐', 'qq音樂'],
  }),
  brand('klook', 'Klook', '#FF5722', 'K'),
  brand('centaline', ['中原地产', '中原地產', 'Centaline'], '#C8102E', '中'),
  brand('openrice', 'OpenRice', '#E5A900', 'OR'),
  brand('carousell', 'Carousell', '#D2232A', 'C'),
  brand('shopee', 'Shopee', '#EE4D2D', 'S'),
  brand('lazada', 'Lazada', '#0F146D', 'L'),
  brand('aliexpress', 'AliExpress', '#FF4747', 'AE'),
  brand('etsy', 'Etsy', '#F16521', 'E'),
  brand('temu', 'Temu', '#FB7701', 'T'),
  brand('shein', 'SHEIN', '#111111', 'S'),
  brand('shopify', 'Shopify', '#7AB55C', 'S'),
  brand('target', 'Target', '#CC0000', 'T'),
  brand('bestbuy', 'Best Buy', '#0046BE', 'BB'),
  brand('costco', ['Costco', '好市多', 'Costco'], '#005DAA', 'C'),
  brand('ikea', 'IKEA', '#0058A3', 'IK'),
  brand('flipkart', 'Flipkart', '#2874F0', 'F'),
  brand('mercadolibre', 'Mercado Libre', '#2D3277', 'ML'),
  brand('airbnb', 'Airbnb', '#FF5A5F', 'A'),
  brand('skyscanner', 'Skyscanner', '#0770E3', 'S'),
  brand('kkday', 'KKday', '#1FAFBB', 'KK'),
  brand('vrbo', 'Vrbo', '#245ABC', 'V'),
  brand('kayak', 'KAYAK', '#FF690F', 'K'),
  brand('zillow', 'Zillow', '#006AFF', 'Z'),
  brand('realtor', 'Realtor.com', '#D92228', 'R'),
  brand('rightmove', 'Rightmove', '#00A582', 'R'),
  brand('zoopla', 'Zoopla', '#8046F1', 'Z'),
  brand('idealista', ['idealista', 'idealista', 'Idealista'], '#84A51A', 'i'),
  brand('propertyguru', 'PropertyGuru', '#E2231A', 'PG'),
  brand('indeed', 'Indeed', '#003A9B', 'i'),
  brand('glassdoor', 'Glassdoor', '#00A162', 'G'),
  brand('jobsdb', 'JobsDB', '#0D3880', 'J'),
  brand('seek', 'SEEK', '#E60278', 'S'),
  brand('upwork', 'Upwork', '#14A800', 'Up'),
  brand('fiverr', 'Fiverr', '#1DBF73', 'Fi'),
  brand('pinterest', 'Pinterest', '#BD081C', 'P'),
  brand('threads', 'Threads', '#111111', '@'),
  brand('spotify', 'Spotify', '#1DB954', 'S'),
  brand('github', 'GitHub', '#181717', 'GH'),
  brand('steam', 'Steam', '#171A21', 'S'),
  brand('foodpanda', 'foodpanda', '#D70F64', 'fp'),
];

/**
 * With a logo of null, the letters in g are what remains to show.
 */
export type MatchedBrand = PlatformBrand & { logo: BrandLogo | null };

/**
 * The result is remembered per brand, so repeated matches of the same platform needn't build a new
 * object. The argument is the entry of PLATFORM_BRANDS itself, which makes a stable key.
 */
const withLogo = memoize(
  (found: PlatformBrand): MatchedBrand => ({ ...found, logo: PLATFORM_LOGOS.get(found.id) ?? null }),
);

/**
 * Takes names as they come, in any case, with spaces around them or missing altogether, and
 * returns null when no brand fits. " RedNote " is looked up as "rednote" and matches xiaohongshu
 * as a whole.
 */
export function matchPlatformBrand(name: string | null | undefined): MatchedBrand | null {
  const wholeName = name?.trim().toLowerCase();
  // Ends the search for null, undefined and a name made only of spaces, which trims to an empty
  // text.
  if (!wholeName) return null;
  // The second search starts only when the first found nothing, so a whole match far down the
  // table beats a partial one near the top. "抖音电商平台" equals no key; among the partial matches it
  // contains both "抖音电商" and "抖音", and gets douyin_ec because that entry stands before douyin.
  const found =
    PLATFORM_BRANDS.find(({ keys }) => keys.includes(wholeName)) ??
    PLATFORM_BRANDS.find(({ sub }) => sub.some((piece) => wholeName.includes(piece)));
  return found ? withLogo(found) : null;
}
