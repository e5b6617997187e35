import { use, useMemo } from 'react';
import { useCitationGroups } from './citations/citationSources';
import { useHealedMarkdown } from './markdown/useHealedMarkdown';
import { prepareReplyText } from './markup/prepareReplyText';
import { replyCards } from './replyCards';
import { replySegments } from './replySegments';
import { useSelectionHold } from './selectable-text/selectionHold';
import { MessageTextSelectionContext } from './selectable-text/textSelectionContext';

type Message = { variant: 'assistant' | 'user'; live: boolean; withCards: boolean };

const NO_PLACES = { cardIds: [], charts: [] };

/**
 * A message as it is drawn: its text cut where something else stands in it, its cards and its sources. It stands still
 * while the user selects in it.
 */
export function useReplyText(content: string, { variant, live, withCards }: Message) {
  const prepared = useMemo(() => prepareReplyText(content, { variant, live }), [content, variant, live]);
  const knownGroups = useCitationGroups(prepared.citationIds);
  const healed = useHealedMarkdown(prepared.rest, live);
  const latest = useMemo(
    () => ({ text: prepared, rest: healed, groups: knownGroups }),
    [prepared, healed, knownGroups],
  );
  const clearToken = use(MessageTextSelectionContext)?.clearToken;
  const {
    value: { text, rest, groups },
    hold,
  } = useSelectionHold(latest, live, clearToken);

  // The repaired text of a growing reply is put together only where there are cards to read from it.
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

  return { text, segments, cards, groups, hold };
}
