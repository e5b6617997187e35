/*
 * Builds the list of connectors, with texts in three languages and logos taken from the
 * simple-icons package. Each entry passes through connector, which fills in defaults and reads the
 * logo file unless the entry brings its own. The list is built on the first call of
 * connectorCatalogue and then kept, so the synchronous file reads happen once.
 */
import { readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

/**
 * A single string serves all three languages; a triple must keep this order.
 */
type Names = string | readonly [zh: string, tw: string, en: string];

/**
 * 'name' with 'Etsy' gives name_zh, name_tw and name_en, all 'Etsy'.
 */
const inThree = (field: string, words: Names) => {
  const [zh, tw, en] = typeof words === 'string' ? [words, words, words] : words;
  return { [`${field}_zh`]: zh, [`${field}_tw`]: tw, [`${field}_en`]: en };
};

/**
 * Found through the package's entry file, so it works wherever the package is installed.
 */
const icons = join(dirname(require.resolve('simple-icons')), 'icons');

/**
 * Takes the first path of the drawing. The space before d in the pattern keeps it from matching
 * the end of another attribute, such as id. A slug without a file makes the read throw, and with
 * it the building of the whole list.
 */
function logoOf(slug: string) {
  const [, path] = readFileSync(join(icons, `${slug}.svg`), 'utf8').match(/ d="([^"]+)"/) ?? [];
  return { vb: '0 0 24 24', body: `<path fill="#ffffff" d="${path}"/>` };
}

type Rest = {
  popular?: boolean;
  connected?: boolean;
  /** The brand's name in the logo package. */
  mark?: string;
  /**
   * Null means no logo, while leaving the field out means reading it from the package.
   */
  logo?: { vb: string; body: string } | null;
};

/**
 * The order of the defaults matters: mark falls back to id, and logo is then read by mark. The
 * read happens only when logo is undefined, so an entry with null or its own drawing needs no file
 * in the package.
 */
const connector = (
  id: string,
  group: string,
  names: Names,
  tagline: Names,
  color: string,
  mono: string,
  { popular = false, mark = id, logo = logoOf(mark), connected = false }: Rest = {},
) => ({
  id,
  group,
  ...inThree('name', names),
  ...inThree('tagline', tagline),
  kind: 'source',
  color,
  mono,
  logo,
  popular,
  favorited: false,
  connected,
});

const SOCIAL: Names = ['搜索帖子、评论和账号', '搜尋貼文、留言和帳號', 'Search posts, comments and profiles'];
const SHOP: Names = ['比较商品、价格和评价', '比較商品、價格和評價', 'Compare products, prices and reviews'];

/**
 * An id must match an icon file unless the entry gives a mark or a logo: weibo reads
 * sinaweibo.svg, while douyin sets null and reads nothing. Being a function, it touches no file
 * when the module loads.
 */
const read = () => [
  connector(
    'youtube',
    'social',
    'YouTube',
    ['搜索视频，读取字幕', '搜尋影片，讀取字幕', 'Search videos and read transcripts'],
    '#FF0000',
    'YT',
    { popular: true },
  ),
  connector('tiktok', 'social', 'TikTok', SOCIAL, '#000000', 'TT', { popular: true }),
  connector('instagram', 'social', 'Instagram', SOCIAL, '#E4405F', 'IG', { popular: true }),
  connector('xiaohongshu', 'social', ['小红书', '小紅書', 'RedNote'], SOCIAL, '#FF2442', '红', {
    popular: true,
  }),
  connector('douyin', 'social', ['抖音', '抖音', 'Douyin'], SOCIAL, '#161823', '抖', { logo: null }),
  connector('bilibili', 'social', ['哔哩哔哩', '嗶哩嗶哩', 'Bilibili'], SOCIAL, '#00A1D6', 'B'),
  connector('weibo', 'social', ['微博', '微博', 'Weibo'], SOCIAL, '#E6162D', '微', { mark: 'sinaweibo' }),
  connector('weixin', 'social', ['微信公众号', '微信公眾號', 'WeChat'], SOCIAL, '#07C160', '信', {
    mark: 'wechat',
  }),
  connector('reddit', 'social', 'Reddit', SOCIAL, '#FF4500', 'R', { popular: true }),
  connector('pinterest', 'social', 'Pinterest', SOCIAL, '#BD081C', 'P'),
  // A broken drawing, in whose place the app shows the letter.
  connector('amazon', 'ecommerce', ['亚马逊', '亞馬遜', 'Amazon'], SHOP, '#FF9900', 'a', {
    logo: { vb: '0 0 24 24', body: '<path fill="#ffffff" d="M10"/>' },
  }),
  connector('taobao', 'ecommerce', ['淘宝', '淘寶', 'Taobao'], SHOP, '#E94F20', '淘'),
  connector('jd', 'ecommerce', ['京东', '京東', 'JD.com'], SHOP, '#E1251B', '京', { logo: null }),
  connector('etsy', 'ecommerce', 'Etsy', SHOP, '#F16521', 'E'),
  connector(
    'shopify',
    'ecommerce',
    'Shopify',
    ['读取店铺的订单和商品', '讀取商店的訂單和商品', 'Read the orders and products of your shop'],
    '#7AB55C',
    'S',
    { connected: true },
  ),
  connector(
    'uber',
    'transport',
    'Uber',
    ['查询车费和等待时间', '查詢車資和等候時間', 'Check fares and waiting times'],
    '#000000',
    'U',
  ),
  connector(
    'airbnb',
    'travel',
    'Airbnb',
    ['按日期查找住处', '按日期尋找住處', 'Find a place to stay for your dates'],
    '#FF5A5F',
    'A',
  ),
  connector(
    'zillow',
    'property',
    'Zillow',
    ['房源、价格和走势', '房源、價格和走勢', 'Homes for sale, prices and trends'],
    '#006AFF',
    'Z',
  ),
  connector(
    'indeed',
    'jobs',
    'Indeed',
    ['搜索职位和薪资', '搜尋職缺和薪資', 'Search jobs and salaries'],
    '#003A9B',
    'i',
  ),
  connector(
    'imdb',
    'media',
    'IMDb',
    ['电影、剧集和评分', '電影、影集和評分', 'Films, series and ratings'],
    '#8A6D00',
    'IM',
  ),
  connector(
    'spotify',
    'media',
    'Spotify',
    ['查找歌曲和播客', '尋找歌曲和 Podcast', 'Find songs and podcasts'],
    '#1DB954',
    'S',
  ),
  connector(
    'github',
    'developer',
    'GitHub',
    [
      '读取代码仓库、议题和拉取请求',
      '讀取程式碼庫、議題和拉取請求',
      'Read repositories, issues and pull requests',
    ],
    '#181717',
    'GH',
    { connected: true },
  ),
  connector(
    'notion',
    'developer',
    'Notion',
    ['搜索并更新你的页面', '搜尋並更新你的頁面', 'Search and update your pages'],
    '#111111',
    'N',
  ),
  connector(
    'telegram',
    'messaging',
    'Telegram',
    ['向聊天发送消息', '向聊天傳送訊息', 'Send messages to your chats'],
    '#26A5E4',
    'T',
  ),
  connector(
    'mailchimp',
    'marketing',
    'Mailchimp',
    ['查看邮件活动的效果', '查看郵件活動的成效', 'See how your campaigns do'],
    '#8A7000',
    'M',
  ),
];

/**
 * Stays undefined until the first successful build.
 */
let catalogue: ReturnType<typeof read> | undefined;

/** Outside services that the assistant can query. Cached, since the logos are read from files. */
export function connectorCatalogue() {
  // If building throws, nothing is kept and the next call tries again. Callers share one array, so
  // a change made to an entry shows up for all later callers.
  catalogue ??= read();
  return catalogue;
}
