/*
 * Matches typed text against the names, ids and taglines of connectors. Both sides are folded
 * alike, and the folded texts are memoized, so that typing doesn't fold them anew each time.
 */
import type { ConnectorPlatform } from '@/api/endpoints/work/connectors';
import { connectorName, connectorTagline } from '@/i18n/catalogNames';
import type { UiLanguage } from '@/i18n/languages';
import { foldText } from '@/lib/foldText';
import { memoize } from '@/lib/memoize';

export { connectorName, connectorTagline };

const foldedNames = memoize(({ id, name_zh, name_tw, name_en }: ConnectorPlatform) =>
  [name_zh, name_tw, name_en, id].map(foldText),
);
/**
 * Starts as an empty map that `foldedTagline` fills, since taglines depend on the language,
 * whereas names are searched in all languages at once.
 */
const foldedTaglines = memoize((_: ConnectorPlatform) => new Map<UiLanguage, string>());

function foldedTagline(connector: ConnectorPlatform, language: UiLanguage): string {
  const taglinesByLanguage = foldedTaglines(connector);
  const text = taglinesByLanguage.get(language) ?? foldText(connectorTagline(connector, language));
  taglinesByLanguage.set(language, text);
  return text;
}

/**
 * A query that folds to "" matches every connector.
 */
export function connectorMatches(connector: ConnectorPlatform, query: string): boolean {
  const folded = foldText(query);
  return foldedNames(connector).some((name) => name.includes(folded));
}

export const connectorTextMatches = (
  connector: ConnectorPlatform,
  query: string,
  language: UiLanguage,
): boolean =>
  connectorMatches(connector, query) || foldedTagline(connector, language).includes(foldText(query));
