/*
 * Writes a TypeScript module with the logos of platforms, drawn from the simple-icons package.
 * MARKS leads from a platform's id to the slug of an icon, the slug leads to its path, and each
 * pair becomes one line of source text in the module. The work happens as soon as the script is
 * loaded, and the target path needs the project root as working folder.
 */
import { writeFileSync } from 'node:fs';
import * as published from 'simple-icons';

/** Run after changing the names: npx tsx scripts/writeBrandLogos.ts */
const TARGET = 'src/render/steps/brands/platformLogos.ts';

/** Platforms whose logo has another name in the published set. */
const MARKS: Readonly<Record<string, string>> = {
  xiaohongshu_pgy: 'xiaohongshu',
  xiaohongshu: 'xiaohongshu',
  weibo: 'sinaweibo',
  bilibili: 'bilibili',
  kuaishou: 'kuaishou',
  zhihu: 'zhihu',
  weixin_channels: 'wechat',
  weixin: 'wechat',
  douban: 'douban',
  qq_huxuan: 'qq',
  taobao: 'taobao',
  tiktok_shop: 'tiktok',
  tiktok: 'tiktok',
  instagram: 'instagram',
  youtube: 'youtube',
  twitter: 'x',
  facebook: 'facebook',
  reddit: 'reddit',
  imdb: 'imdb',
  uber: 'uber',
  whatsapp: 'whatsapp',
  netease_music: 'neteasecloudmusic',
  klook: 'klook',
  shopee: 'shopee',
  aliexpress: 'aliexpress',
  etsy: 'etsy',
  shopify: 'shopify',
  target: 'target',
  ikea: 'ikea',
  airbnb: 'airbnb',
  zillow: 'zillow',
  indeed: 'indeed',
  glassdoor: 'glassdoor',
  upwork: 'upwork',
  fiverr: 'fiverr',
  pinterest: 'pinterest',
  threads: 'threads',
  spotify: 'spotify',
  github: 'github',
  steam: 'steam',
  foodpanda: 'foodpanda',
};

/** Their tiles are too bright for a white logo. */
const DARK_MARKS = ['imdb'];

const bySlug = new Map(Object.values(published).map((icon) => [icon.slug, icon.path]));

/**
 * Several ids may share one slug, as weixin and weixin_channels do; each still gets a line of its
 * own.
 */
const logos = Object.entries(MARKS).map(([id, slug]) => {
  const path = bySlug.get(slug);
  // Stops before anything is written, so the previous module stays whole.
  if (!path) throw new Error(`The icon set has no "${slug}".`);
  const fill = DARK_MARKS.includes(id) ? '#111111' : '#ffffff';
  // White is left out because the written mark function has it as default: github gives mark('…'),
  // imdb gives mark('…', '#111111'). Change both places together.
  return `  ['${id}', mark('${path}'${fill === '#ffffff' ? '' : `, '${fill}'`})],`;
});

writeFileSync(
  TARGET,
  `/*
Written by scripts/writeBrandLogos.ts from Simple Icons (https://simpleicons.org), whose drawings are published
under CC0 1.0. The marks belong to their owners.
*/
import type { BrandLogo } from '@/ui/icons/sanitizeBrandSvg';

const mark = (path: string, fill = '#ffffff'): BrandLogo => ({
  vb: '0 0 24 24',
  body: \`<path fill="\${fill}" d="\${path}"/>\`,
});

/** To stand on the colour of their brand, by its id. */
export const PLATFORM_LOGOS: ReadonlyMap<string, BrandLogo> = new Map([
${logos.join('\n')}
]);
`,
);
console.log(`${logos.length} logos`);
