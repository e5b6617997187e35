import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { isApiOrigin } from '@/api/origins/apiOrigins';
import type { UiLanguage } from '@/i18n/languages';
import { parseUrl } from '@/lib/parseUrl';
import type { ThemeColors } from '@/ui/theme/palettes';

const HEX = /^#[0-9a-f]{3,8}$/i;

/**
 * The server's page that draws a 3D model. It gets the address of the model, access token included, in the part that
 * isn't sent. Null for models that lie elsewhere: they get no token.
 */
export function modelViewerPage(
  model: string,
  language: UiLanguage,
  { scheme, bg, accent }: Pick<ThemeColors, 'scheme' | 'bg' | 'accent'>,
): string | null {
  const address = mediaUrl(model);
  const origin = parseUrl(address)?.origin;
  if (!origin || !isApiOrigin(origin)) return null;
  const members = { src: address, lang: language, theme: scheme, bg, accent };
  const given = Object.entries(members).filter(([name, value]) => !/bg|accent/.test(name) || HEX.test(value));
  const query = given.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&');
  return `${origin}/model-viewer.html#${query}`;
}
