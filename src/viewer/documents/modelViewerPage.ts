import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { isApiOrigin } from '@/api/origins/apiOrigins';
import type { UiLanguage } from '@/i18n/languages';
import { parseUrl } from '@/lib/parseUrl';
import type { ThemeColors } from '@/ui/theme/palettes';

const HEX_COLOR = /^#[0-9a-f]{3,8}$/i;

/**
 * The address of our server's page that draws 3D models. The model's address contains the access token, so it
 * is in the URL's fragment, which isn't sent. Null for models on other sites, which must not get the token.
 */
export function modelViewerPage(
  model: string,
  language: UiLanguage,
  { scheme, bg, accent }: Pick<ThemeColors, 'scheme' | 'bg' | 'accent'>,
): string | null {
  const address = mediaUrl(model);
  const origin = parseUrl(address)?.origin;
  if (!origin || !isApiOrigin(origin)) return null;
  const params = { src: address, lang: language, theme: scheme, bg, accent };
  const validParams = Object.entries(params).filter(
    ([name, value]) => !/bg|accent/.test(name) || HEX_COLOR.test(value),
  );
  const query = validParams.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&');
  return `${origin}/model-viewer.html#${query}`;
}
