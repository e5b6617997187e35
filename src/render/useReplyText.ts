import { use, useMemo } from 'react';
import { useCitationGroups } from './citations/citationSources';
import { useHealedMarkdown } from './markdown/useHealedMarkdown';
import { replyCards } from './markup/cardKinds';
import { prepareReplyText } from './markup/prepareReplyText';
import { replySegments } from './replySegments';
import { useSelectionHold } from './selectable-text/selectionHold';
import { MessageTextSelectionContext } from './selectable-text/textSelectionContext';

type Message = { variant: 'assistant' | 'user'; live: boolean; withCards: boolean };

const NO_PLACES = { cardIds: [], charts: [] };

/** A message's segments, cards and sources. While the user selects text, they don't change. */
export function useReplyText(content: string, { variant, live, withCards }: Message) {
  const prepared = useMemo(() => prepareReplyText(content, { variant, live }), [content, variant, live]);
  const knownGroups = useCitationGroups(prepared.citationIds);
  const healed = useHealedMarkdown(prepared.rest, live);
  const latest = useMemo(
    () => ({ text: prepared, rest: healed, citationGroups: knownGroups }),
    [prepared, healed, knownGroups],
  );
  const clearToken = use(MessageTextSelectionContext)?.clearToken;
  const {
    value: { text, rest, citationGroups },
    hold,
  } = useSelectionHold(latest, live, clearToken);

  // The whole text of a growing reply is only put together when there are cards to find in it.
  const source = withCards && text.hasCards ? text.source : null;
  const cards = useMemo(() => (source === null ? null : replyCards(source, variant)), [source, variant]);

  const { finished, cardIds } = text;
  const charts = cards?.charts;
  const places = useMemo(
    () => (charts && variant === 'assistant' ? { cardIds, charts } : NO_PLACES),
    [charts, variant, cardIds],
  );
  const beginning = useMemo(() => replySegments(finished, places), [finished, places]);
  const segments = useMemo(() => replySegments(rest, places, beginning), [rest, places, beginning]);

  return { text, segments, cards, citationGroups, hold };
}
