import { use, useMemo } from 'react';
import { useCitationGroups } from './citations/citationSources';
import { useHealedMarkdown } from './markdown/useHealedMarkdown';
import { replyCards } from './markup/cardKinds';
import { prepareReplyText } from './markup/prepareReplyText';
import { replySegments } from './replySegments';
import { useSelectionHold } from './selectable-text/selectionHold';
import { MessageTextSelectionContext } from './selectable-text/textSelectionContext';

type Message = { variant: 'assistant' | 'user'; live: boolean; withCards: boolean };

const NO_EMBEDS = { platformCardIds: [], charts: [] };

/**
 * A message's segments, cards and sources. They don't change while the user selects text; `hold` has the touch
 * handlers that notice this.
 */
export function useReplyText(content: string, { variant, live, withCards }: Message) {
  const latestText = useMemo(() => prepareReplyText(content, { variant, live }), [content, variant, live]);
  const latestGroups = useCitationGroups(latestText.citationIds);
  const healed = useHealedMarkdown(latestText.unfinished, live);
  const latest = useMemo(
    () => ({ replyText: latestText, unfinished: healed, citationGroups: latestGroups }),
    [latestText, healed, latestGroups],
  );
  const clearToken = use(MessageTextSelectionContext)?.clearToken;
  const {
    value: { replyText, unfinished, citationGroups },
    hold,
  } = useSelectionHold(latest, live, clearToken);

  // The whole text of a growing reply is only put together when there are cards to find in it.
  const source = withCards && replyText.hasCards ? replyText.source : null;
  const cards = useMemo(() => (source === null ? null : replyCards(source, variant)), [source, variant]);

  const { finished, platformCardIds } = replyText;
  const charts = cards?.charts;
  const embeds = useMemo(
    () => (charts && variant === 'assistant' ? { platformCardIds, charts } : NO_EMBEDS),
    [charts, variant, platformCardIds],
  );
  const finishedSegments = useMemo(() => replySegments(finished, embeds), [finished, embeds]);
  const segments = useMemo(
    () => replySegments(unfinished, embeds, finishedSegments),
    [unfinished, embeds, finishedSegments],
  );

  return { replyText, segments, cards, citationGroups, hold };
}
