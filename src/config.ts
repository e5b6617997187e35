import Constants from 'expo-constants';
import { number, type Read, record, text as textReader } from './lib/readers';

export type BuildChannel = 'cnstore' | 'play' | 'sideload';

export type FinanceTerminal = {
  domains: readonly string[];
  /** The word in its brand name and in the paths of its pages. */
  product: string;
  /** The Chinese brand name of its vendor. */
  vendor: string;
};

export type AppConfig = {
  /** Origin whose API stands under "/api". */
  internationalOrigin: string;
  /** Origin whose API stands under "/app-api". */
  mainlandOrigin: string;
  /** Where links to pages of the web site lead. */
  webOrigin: string;
  /** Another host under which the web site's links are shared. */
  webAliasHost: string | null;
  googleWebClientId: string | null;
  /** Who makes the challenge of the human check: its own pages may load in the check's place. */
  humanCheckOrigin: string | null;
  buildChannel: BuildChannel;
  /** A data service whose links and names replies must not show. */
  financeTerminal: FinanceTerminal | null;
  /** Crash reporting stays off while this is missing. */
  crashReportAddress: string | null;
  /** Pages for those who build the app, in a finished build. The local service switches them on. */
  developerPages: boolean;
  /** What stands in a browser for the number that stores count builds by. */
  build: number | null;
  /** Of the page's own scripts, in a browser. */
  webBuild: WebBuild | null;
};

const readWebBuild = record({ id: textReader, createdAt: number });
type WebBuild = Read<typeof readWebBuild>;

/** The local service: the browser and development builds talk to it unless told otherwise. */
const LOCAL_PORTS = { international: 4810, mainland: 4811 } as const;

/** "first.example,second.example,product,vendor" */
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
      // A build that names one server has one: it must not ask the phone itself for the other.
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

/** The local service writes its own addresses into the page it serves, so that any free port will do. */
function settingsOfPage(): Record<string, unknown> {
  const given: unknown = Reflect.get(globalThis, 'durivSettings');
  return typeof given === 'object' && given !== null ? { ...given } : {};
}

export const config = readConfig({ ...Constants.expoConfig?.extra, ...settingsOfPage() });
