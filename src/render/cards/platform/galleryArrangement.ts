/*
 * Decides which results of a reply get a card and how several cards are laid out together. Entries
 * are first filtered and capped, then the remaining list determines the arrangement, while size
 * and sharing are decided for each entry on its own. The facts are derived anew from the entry on
 * each call, so nothing is shared between the steps.
 */
import { type PlatformEntry, platformWord } from './platformCard';
import { type PlatformFacts, platformFacts } from './platformCardView';

const MAX_RESULTS = 100;
const TEXT_PLATFORMS = ['weibo', 'zhihu'];

const factsOf = ({ item, meta }: PlatformEntry) => platformFacts(item, meta);

/** A web page or picture with nothing but a title isn't worth a card. */
function hasContent({ item }: PlatformEntry, facts: PlatformFacts): boolean {
  if (facts.kind !== 'web' && facts.kind !== 'image') return true;
  return Boolean(
    facts.image ||
      facts.snippet ||
      platformWord(item.result_kind) === 'user' ||
      TEXT_PLATFORMS.includes(facts.platformId),
  );
}

export function shownEntries(entries: readonly PlatformEntry[]): PlatformEntry[] {
  const shown = entries.filter((entry) => {
    const facts = factsOf(entry);
    return facts.isShown && hasContent(entry, facts);
  });
  // The limit applies after filtering, so hidden results don't use up places.
  return shown.slice(0, MAX_RESULTS);
}

type GalleryArrangement =
  | { form: 'single'; entry: PlatformEntry }
  | { form: 'people'; people: readonly PlatformEntry[]; others: readonly PlatformEntry[] }
  | { form: 'stack'; width: number }
  | { form: 'strip' };

/** Expects entries from `shownEntries`; null if there are none. */
export function arrangementOf(entries: readonly PlatformEntry[]): GalleryArrangement | null {
  const [entry] = entries;
  if (!entry) return null;
  if (entries.length === 1) return { form: 'single', entry };
  const isPerson = ({ item }: PlatformEntry) => platformWord(item.result_kind) === 'user';
  const people = entries.filter(isPerson);
  // Only a mixture is split; a list of people alone goes on to the layouts below and ends as a
  // strip.
  if (people.length > 0 && people.length < entries.length) {
    return { form: 'people', people, others: entries.filter((one) => !isPerson(one)) };
  }
  const layouts = entries.map(({ item }) => platformWord(item.layout));
  // One flight is enough for the wide stack, whereas the narrower one needs every entry to be a
  // repository or an action.
  if (layouts.includes('flight')) return { form: 'stack', width: 620 };
  if (layouts.every((layout) => layout === 'repository' || layout === 'action')) {
    return { form: 'stack', width: 380 };
  }
  return { form: 'strip' };
}

export const MAX_IN_SHARE_IMAGE = 4;

export function fitsSideBySide(entry: PlatformEntry): boolean {
  const { form } = factsOf(entry);
  return form === 'standard' || form === 'text';
}

export function slotSize(entry: PlatformEntry): { width: number; minHeight?: number } {
  const { kind, form, isWide } = factsOf(entry);
  // The kind is checked before the form, so an image result is 188 wide even when it has a form of
  // its own.
  if (kind === 'image') return { width: 188 };
  if (form === 'property' || form === 'action') return { width: 340 };
  if (form === 'profile') return { width: 276 };
  if (form === 'text') return { width: 228, minHeight: 116 };
  return { width: isWide || form === 'compact' ? 248 : 164 };
}
