import { apiBaseUrl, CN_APP_ORIGIN, intlOrigin } from '@/api/origins/apiOrigins';
import { copyLang, type UiLanguage } from '@/i18n/languages';
import { isUuid } from '@/lib/isUuid';
import { parseUrl } from '@/lib/parseUrl';
import type { Scheme } from '@/ui/theme/palettes';

const PATH = '/web/admin-usage-embed';
const EMPTY_FRAMES = ['about:blank', 'about:srcdoc'];

export const isMainlandServer = () => apiBaseUrl() === CN_APP_ORIGIN;

type AdminPage = {
  language: UiLanguage;
  scheme: Scheme;
  user?: string;
  /** Set after the page couldn't be loaded from the mainland server. */
  internationalServer: boolean;
};

export function adminPageAddress({ language, scheme, user, internationalServer }: AdminPage): string {
  const origin = isMainlandServer() && !internationalServer ? CN_APP_ORIGIN : intlOrigin();
  const query = [`lang=${copyLang(language)}`, `theme=${scheme}`, ...(isUuid(user) ? [`user=${user}`] : [])];
  return `${origin}${PATH}?${query.join('&')}`;
}

export function mayAdminPageOpen(address: string, page: string, isTopFrame: boolean): boolean {
  if (!isTopFrame) return EMPTY_FRAMES.includes(address);
  const target = parseUrl(address);
  return target !== null && target.origin === parseUrl(page)?.origin && target.pathname === PATH;
}

/** Forbids the page to embed other pages. Waits for the page's head, because it runs before the page has one. */
export const POLICY_SCRIPT = `(() => {
  const add = () => {
    if (!document.head) return false;
    if (document.head.querySelector('meta[data-duriv-admin-csp]')) return true;
    const policy = document.createElement('meta');
    policy.httpEquiv = 'Content-Security-Policy';
    policy.content = "frame-src 'none'; object-src 'none'";
    policy.setAttribute('data-duriv-admin-csp', '1');
    document.head.appendChild(policy);
    return true;
  };
  if (window.top !== window || add()) return;
  const waiting = new MutationObserver(() => { if (add()) waiting.disconnect(); });
  waiting.observe(document, { childList: true, subtree: true });
})(); true;`;

/** The page's own styles use this variable. */
export const fontScaleScript = (scale: number) =>
  `document.documentElement.style.setProperty('--admin-font-scale', '${Number(scale)}'); true;`;

export const BACK_SCRIPT = `window.dispatchEvent(new Event('duriv:admin-usage-back')); true;`;
