import { buildSettings } from '@/lib/buildSettings';
import { number, type Read, record, text as textReader } from './lib/readers';

export type BuildChannel = 'cnstore' | 'play' | 'sideload';

export type FinanceTerminal = {
  domains: readonly string[];
  /** A word that occurs in the service's brand name and in the paths of its pages. */
  product: string;
  vendor: string;
};

type AppConfig = {
  /** The API is below "/api". */
  internationalOrigin: string;
  /** The API is below "/app-api". */
  mainlandOrigin: string;
  webOrigin: string;
  /** Another host name of the web site that occurs in shared links. */
  webAliasHost: string | null;
  googleWebClientId: string | null;
  /** Origin of the CAPTCHA provider. The CAPTCHA may load no other pages. */
  humanCheckOrigin: string | null;
  buildChannel: BuildChannel;
  /** A financial data service whose links and names must not appear in replies. */
  financeTerminal: FinanceTerminal | null;
  crashReportAddress: string | null;
  /** Shows pages for developers in a release build. The local service turns this on. */
  developerPages: boolean;
  /** The app's build number in browsers. Null on phones, which take it from the installed package. */
  build: number | null;
  /** Tells whether the server has newer scripts than this page. Null on phones. */
  webBuild: WebBuild | null;
};

/** `createdAt` is in milliseconds. */
const readWebBuild = record({ id: textReader, createdAt: number });
type WebBuild = Read<typeof readWebBuild>;

/** Ports of the local service, which is used unless other origins are configured. */
const LOCAL_PORTS = { international: 4810, mainland: 4811 } as const;

/** Format: "first.example,second.example,product,vendor" */
function readFinanceTerminal(setting: string | null): FinanceTerminal | null {
  const [first, second, product, vendor] = (setting ?? '').split(',').map((part) => part.trim());
  return first && second && product && vendor ? { domains: [first, second], product, vendor } : null;
}

function readConfig(extra: Record<string, unknown>): AppConfig {
  const text = (name: string) => {
    const value = extra[name];
    return typeof value === 'string' && value ? value : null;
  };
  const channel = text('buildChannel');
  const internationalOrigin = text('internationalOrigin') ?? `http://localhost:${LOCAL_PORTS.international}`;
  return {
    internationalOrigin,
    mainlandOrigin:
      text('mainlandOrigin') ??
      // If only the international origin is configured, both regions use it: "localhost" would be the phone
      // itself.
      (text('internationalOrigin') ? internationalOrigin : `http://localhost:${LOCAL_PORTS.mainland}`),
    webOrigin: text('webOrigin') ?? internationalOrigin,
    webAliasHost: text('webAliasHost'),
    googleWebClientId: text('googleWebClientId'),
    humanCheckOrigin: text('humanCheckOrigin'),
    buildChannel: channel === 'cnstore' || channel === 'play' ? channel : 'sideload',
    financeTerminal: readFinanceTerminal(text('financeTerminal')),
    crashReportAddress: text('crashReportAddress'),
    developerPages: extra.developerPages === true,
    build: typeof extra.build === 'number' ? extra.build : null,
    webBuild: readWebBuild(extra.webBuild) ?? null,
  };
}

/** The local service writes its own addresses into the web page, so that it can run on any port. */
function settingsOfPage(): Record<string, unknown> {
  const settings: unknown = Reflect.get(globalThis, 'durivSettings');
  return typeof settings === 'object' && settings !== null ? { ...settings } : {};
}

export const config = readConfig({ ...buildSettings, ...settingsOfPage() });
