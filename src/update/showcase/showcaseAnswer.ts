/*
 * Turns the service's answer into a list of slides to download, and defines how stored sets are
 * read back. An invalid slide is skipped, but the whole answer is rejected if the set name is
 * invalid or no slide is left. Set name, language and slide id make up the file path, so each has
 * to match a pattern or a known language first.
 */
import { intlOrigin, isApiOrigin, toApi } from '@/api/origins/apiOrigins';
import { isUiLanguage, type UiLanguage } from '@/i18n/languages';
import { list, mapOf, number, type Read, record, text } from '@/lib/readers';

const MAX_SLIDES = 12;
/**
 * Allows up to 48 characters and neither dots nor slashes, so the name can't lead out of its
 * folder.
 */
const SET_NAME = /^[a-z0-9][a-z0-9-]{0,47}$/i;
const SLIDE_ID = /^[a-z0-9][a-z0-9_-]{0,39}$/i;
const HEX_COLOR = /^#[0-9a-f]{6}$/i;
/**
 * Also matches before a query or fragment: "A.PNG?v=1" gives "PNG", which is lower-cased later.
 */
const PICTURE_ENDING = /\.(webp|png|jpe?g)(?=$|[?#])/i;

export const PAGE_COLOR = '#15151a';

export type ShowcaseSlide = Partial<Record<'id' | 'image' | 'bg' | 'title' | 'sub', string | null>>;

/** Without `uri`, the slide shows its texts. `bg` is the background colour, such as "#1d2b3a". */
export type PosterSlide = { id: string; uri?: string; bg: string; title: string; sub: string };

const storedSlide = record({ id: text, file: text, bg: text, title: text, sub: text });
const storedSet = record({ set: text, dir: text, slides: list(storedSlide), checkedAt: number });
export type StoredSet = Read<typeof storedSet>;
export const readStoredSets = record({ sets: mapOf(storedSet) });

/**
 * `image` is the address to load from and `file` the path within the cache folder. Only `file` is
 * kept once the set is stored.
 */
export type SlideToFetch = Read<typeof storedSlide> & { image: string };

type ShowcaseAnswer = {
  set?: string | null;
  lang?: string | null;
  slides?: readonly ShowcaseSlide[] | null;
};

/** Returns the slides that are valid, with the files in which they will be stored. */
export function readShowcase(answer: ShowcaseAnswer | null, requestedLanguage: UiLanguage) {
  const { set, lang, slides } = answer ?? {};
  if (!set || !SET_NAME.test(set)) return null;
  const dir = `showcase/${set}/${isUiLanguage(lang) ? lang : requestedLanguage}/`;
  const byId = new Map<string, SlideToFetch>();
  for (const slide of slides ?? []) {
    const id = slide.id ?? '';
    const image = slideImageUrl((slide.image ?? '').trim());
    // The first valid slide with an id wins. An invalid one isn't added, so it doesn't block a
    // later slide with the same id.
    if (!SLIDE_ID.test(id) || !image || byId.has(id)) continue;
    const ending = PICTURE_ENDING.exec(image)?.[1]?.toLowerCase() ?? 'webp';
    byId.set(id, {
      id,
      image,
      file: `${dir}${id}.${ending}`,
      bg: slide.bg && HEX_COLOR.test(slide.bg) ? slide.bg.toLowerCase() : PAGE_COLOR,
      title: (slide.title ?? '').trim().slice(0, 80),
      sub: (slide.sub ?? '').trim().slice(0, 160),
    });
  }
  // Cut only after the checks, so that invalid slides and duplicates don't use up any of the 12
  // places.
  const slidesToFetch = [...byId.values()].slice(0, MAX_SLIDES);
  return slidesToFetch.length > 0 ? { set, dir, slides: slidesToFetch } : null;
}

/** Pictures are loaded only by https, or from our own service. */
function slideImageUrl(image: string): string | null {
  if (!image) return null;
  const origin = /^https?:\/\/[^/?#\\]*/i.exec(image)?.[0];
  if (origin) return /^https:/i.test(image) || isApiOrigin(origin.toLowerCase()) ? image : null;
  // Without an http or https origin, the text is taken as a path: "api/c.gif" becomes "/api/c.gif"
  // and goes through toApi, while "/d.jpg" is appended to intlOrigin().
  const path = image.startsWith('/') ? image : `/${image}`;
  return path.startsWith('/api/') ? toApi(path) : intlOrigin() + path;
}
