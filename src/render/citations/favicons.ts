import type { CitationSource } from '@/api/endpoints/chat/replySources';
import { apiRoot } from '@/api/origins/apiOrigins';
import { createStore } from '@/lib/store';
import { encodeUriPart } from '@/lib/uriPart';
import { imageSize } from '@/platform/pictures/imageSize';
import { isChatHistory, siteDomain } from './siteNames';

const RETRY_MS = 60_000;
const PROBE_TIMEOUT_MS = 2000;

type ProbeResult = { hasIcon: boolean; probedAt: number };

const probeResults = createStore<ReadonlyMap<string, ProbeResult>>(new Map());
const runningProbes = new Map<string, Promise<void>>();

/** Douyin's videos are shared under iesdouyin.com, which has no icon. */
const iconDomain = (domain: string) => (/(?:^|\.)iesdouyin\.com$/.test(domain) ? 'douyin.com' : domain);

const domainOf = (source: CitationSource) => (isChatHistory(source) ? '' : iconDomain(siteDomain(source)));

const faviconUrl = (domain: string): string => `${apiRoot()}/favicon?domain=${encodeUriPart(domain)}`;

/** For views that show the icon without probing it first. */
export const siteIconUrl = (domain: string): string => domain && `${faviconUrl(domain)}&v=2`;

/** The URL of a site's icon, whether or not there is one. */
export const favicon = (source: CitationSource): string | null => siteIconUrl(domainOf(source)) || null;

/** Empty until a probe has found the icon. */
export function loadedFavicon(source: CitationSource): string {
  const domain = domainOf(source);
  return domain && probeResults.get().get(domain)?.hasIcon ? faviconUrl(domain) : '';
}

/** The URLs of all loaded icons, so that views render again when another one has loaded. */
export const useLoadedFavicons = (sources: readonly CitationSource[]): string =>
  probeResults.use(() => [...new Set(sources.map(loadedFavicon))].join(' '));

async function probe(domain: string): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeout = new Promise<null>((resolve) => {
    timer = setTimeout(() => resolve(null), PROBE_TIMEOUT_MS);
  });
  const loaded = imageSize(faviconUrl(domain)).then(
    ({ width, height }) => width > 0 && height > 0,
    () => false,
  );
  const hasIcon = await Promise.race([loaded, timeout]);
  clearTimeout(timer);
  if (hasIcon !== null)
    probeResults.set(new Map(probeResults.get()).set(domain, { hasIcon, probedAt: Date.now() }));
}

function probeOnce(domain: string): Promise<void> {
  const found = probeResults.get().get(domain);
  if (found?.hasIcon || (found && Date.now() - found.probedAt < RETRY_MS)) return Promise.resolve();
  const running = runningProbes.get(domain) ?? probe(domain).finally(() => runningProbes.delete(domain));
  runningProbes.set(domain, running);
  return running;
}

export async function probeCitationIcons(sources: readonly CitationSource[]): Promise<void> {
  const domains = new Set(sources.map(domainOf).filter(Boolean));
  await Promise.all([...domains].map(probeOnce));
}
