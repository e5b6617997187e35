/*
 * Checks which brand a loosely written name leads to, and that each logo belongs to a listed brand
 * and gives a drawable SVG.
 */
import { brandSvg } from '@/ui/icons/brandSvg';
import { matchPlatformBrand, PLATFORM_BRANDS } from './platformBrands';
import { PLATFORM_LOGOS } from './platformLogos';

test.each([
  [' RedNote ', 'xiaohongshu'],
  ['x', 'twitter'],
  ['天猫', 'taobao'],
  ['油管', 'youtube'],
  ['b站', 'bilibili'],
  ['xiaohongshu pugongying', 'xiaohongshu_pgy'],
  ['抖音电商平台', 'douyin_ec'],
  ['google', undefined],
  ['  ', undefined],
])('"%s" means %s', (name, id) => {
  expect(matchPlatformBrand(name)?.id).toBe(id);
});

test('every platform has a name of its own, and every logo may be drawn', () => {
  // The set drops repeated ids. Adding or removing a brand means changing this number.
  expect(new Set(PLATFORM_BRANDS.map(({ id }) => id)).size).toBe(76);
  const ids = PLATFORM_BRANDS.map(({ id }) => id);
  for (const [id, logo] of PLATFORM_LOGOS)
    expect([ids.includes(id), brandSvg(logo)]).toEqual([true, expect.any(String)]);
});
