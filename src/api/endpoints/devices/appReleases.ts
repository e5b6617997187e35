import { withQuery } from '@/api/request/callPaths';
import { get, inBackground, post } from '@/api/request/calls';
import {
  anything,
  either,
  fields,
  flag,
  list,
  number,
  orNull,
  otherwise,
  type Read,
  record,
  text,
} from '@/lib/readers';

const RELEASE_TIMEOUT_MS = 15_000;
const REPORT_TIMEOUT_MS = 8000;

const build = record(
  {},
  {
    version: text,
    versionCode: number,
    minVersionCode: number,
    url: text,
    notes_version: text,
    notes_en: text,
    notes_zh: text,
    notes_tw: text,
    notes_ja: text,
    notes_ko: text,
    notes_es: text,
    notes_pt: text,
    notes_id: text,
    notes_vi: text,
  },
);

const release = record(
  {},
  {
    /** By the way in which the app was installed: as a file, from Google Play, or from a Chinese app store. */
    android: build,
    play: build,
    cnstore: build,
    ios: build,
    ota: record(
      {},
      {
        /** Whether the app may restart into a new version while it is in use. */
        inProcessSwitch: flag,
        urgentAfter: text,
        notes: either(list(fields), fields),
      },
    ),
  },
);
export type AppRelease = Read<typeof release>;

/** The pictures behind the announcement of a new version. */
const showcase = record(
  {},
  {
    set: text,
    lang: text,
    slides: list(record({}, { id: text, image: text, bg: text, title: text, sub: text })),
  },
);

const whatsNewItem = record(
  { key: text },
  {
    title: text,
    body: text,
    /** The target of the button: "works" or "invite"; otherwise a new chat with `prompt`. */
    cta: text,
    prompt: text,
  },
);
export type WhatsNewItem = Read<typeof whatsNewItem>;
const whatsNew = record({}, { id: text, items: list(whatsNewItem) });

/** Updates must also reach users who are signed out. */
const anonymous = (timeoutMs: number) => ({ anonymous: true, timeoutMs });

export const appReleaseCalls = {
  appRelease: () => get('/app/release', orNull(release), anonymous(RELEASE_TIMEOUT_MS)),
  /** Tells the server how a change to another version of the app went. */
  switchReport: (query: string) => get(`/app/release?${query}`, anything, anonymous(REPORT_TIMEOUT_MS)),
  appShowcase: (lang: string) =>
    get(withQuery('/app/showcase', { lang }), orNull(showcase), anonymous(RELEASE_TIMEOUT_MS)),
  whatsNew: () => get('/whats-new', otherwise(whatsNew, { id: '', items: [] })),
  markWhatsNewSeen: (id: string) => inBackground(post('/whats-new/seen', { id }, anything)),
};
