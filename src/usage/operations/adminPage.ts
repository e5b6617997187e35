import { apiBaseUrl, CN_APP_ORIGIN, intlOrigin } from '@/api/origins/apiOrigins';
import { copyLang, type UiLanguage } from '@/i18n/languages';
import { isUuid } from '@/lib/isUuid';
import { parseUrl } from '@/lib/parseUrl';
import type { Scheme } from '@/ui/theme/palettes';

const PATH = '/web/admin-usage-embed';
const EMPTY_FRAMES = ['about:blank', 'about:srcdoc'];

export const isMainland = () => apiBaseUrl() === CN_APP_ORIGIN;

type AdminPage = {
  language: UiLanguage;
  scheme: Scheme;
  /** Id of the account to open. */
  user?: string;
  /** Uses the international server, because the page didn't load from the mainland's. */
  abroad: boolean;
};

export function adminPageAddress({ language, scheme, user, abroad }: AdminPage): string {
  const origin = isMainland() && !abroad ? CN_APP_ORIGIN : intlOrigin();
  const query = [`lang=${copyLang(language)}`, `theme=${scheme}`, ...(isUuid(user) ? [`user=${user}`] : [])];
  return `${origin}${PATH}?${query.join('&')}`;
}

/** The page can't navigate away, and its frames must stay empty. */
export function mayAdminPageOpen(address: string, page: string, isTopFrame: boolean): boolean {
  if (!isTopFrame) return EMPTY_FRAMES.includes(address);
  const place = parseUrl(address);
  return place !== null && place.origin === parseUrl(page)?.origin && place.pathname === PATH;
}

/** Adds a content security policy without frames and plug-ins, once per document. */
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

/** The page applies the font scale itself. */
export const fontScaleScript = (scale: number) =>
  `document.documentElement.style.setProperty('--admin-font-scale', '${Number(scale)}'); true;`;

export const BACK_SCRIPT = `window.dispatchEvent(new Event('duriv:admin-usage-back')); true;`;
