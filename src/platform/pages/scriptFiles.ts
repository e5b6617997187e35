import { parseUrl } from '@/lib/parseUrl';
import { ledScript } from './placeOfPage';

const FILE = /(<script\b[^<>]*?\ssrc\s*=\s*["']?)([^"'<>\s]+)/gi;

/** What else it fetches lies beside it. */
const NEEDS_ITS_ADDRESS = /\b(?:currentScript|import)\b/;

/** A server may take these for a way out of the folder. */
const HIDDEN_WAY = /%(?:25)*(?:2e|2f|5c)/i;

async function ledFile(address: string, signal: AbortSignal): Promise<string | null> {
  const answer = await fetch(address, { signal, referrerPolicy: 'no-referrer' });
  if (!answer.ok || !answer.headers.get('Content-Type')?.includes('javascript')) return null;
  const script = await answer.text();
  const led = ledScript(script);
  if (led === script || NEEDS_ITS_ADDRESS.test(script)) return null;
  return `data:text/javascript,${encodeURIComponent(led).replaceAll("'", '%27')}`;
}

/**
 * Scripts that a page has in files may lead on, too (`knowingItsPlace`): those stand in the page then. `folder`: where its
 * own ones are, which the app may read for it.
 */
export async function withLedFiles(
  html: string,
  { address, folder, signal }: { address: string; folder: string; signal: AbortSignal },
): Promise<string> {
  const led = new Map<string, string | null>();
  const names = new Set(Array.from(html.matchAll(FILE), ([, , name = '']) => name));
  const read = async (name: string) => {
    const file = parseUrl(name, address);
    if (!file?.href.startsWith(folder) || HIDDEN_WAY.test(file.pathname)) return;
    led.set(name, await ledFile(file.href, signal).catch(() => null));
  };
  await Promise.all(Array.from(names, read));
  return html.replace(FILE, (_, start: string, name: string) => start + (led.get(name) ?? name));
}
