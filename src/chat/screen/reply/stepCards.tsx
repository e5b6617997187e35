import type { ReactNode } from 'react';
import type { ToolRow } from '@/conversations/reply/toolRows';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { UICard } from '@/render/cards/interface-cards/UICard';
import { uiCardsOf } from '@/render/cards/interface-cards/uiCards';
import { LeftOutCard } from '@/render/cards/LeftOutCard';
import { leftOutCardsOf } from '@/render/cards/leftOutSteps';
import { askRecordsOf } from '@/render/cards/questions/askRecords';
import type { CardStep } from '@/render/steps/rows/toolPresentation';
import { groupToolsByOffset, type ToolRowGroup } from '@/render/steps/rows/toolRowGroups';
import { StepAsk } from './ReplyAsk';
import { useDetailsLoading } from './useMessageDetails';

/** `rowId` is the row on the screen, which may show only a part of the reply `replyId`. */
type ReplyIds = { rowId: string; replyId: string };

export type StepSlotEntry = {
  /** Steps at the same place in the text. */
  readonly group: ToolRowGroup;
  /** Missing if the steps are shown as a list. */
  readonly drawCards?: (ids: ReplyIds) => ReactNode;
};

type StepCard = (row: ChatRow) => readonly StepSlotEntry[];

/** `stepsOf` picks the steps that `draw` shows as cards. */
const stepCard =
  <Step extends ToolRow>(
    stepsOf: (row: ChatRow) => readonly Step[],
    draw: (step: Step, ids: ReplyIds) => ReactNode,
  ): StepCard =>
  (row) => {
    const steps = stepsOf(row);
    return groupToolsByOffset(steps, row.text ?? '').map((group) => ({
      group,
      drawCards: (ids) => steps.filter((step) => group.tools.includes(step)).map((step) => draw(step, ids)),
    }));
  };

/** Stands in for a card that the history has left out, until it is loaded. */
const CardWithoutData = ({ card, replyId }: { card: CardStep; replyId: string }) => (
  <LeftOutCard card={card} loading={useDetailsLoading(replyId)} />
);

export const unloadedCards = stepCard(
  ({ tools }) => leftOutCardsOf(tools),
  ({ id, card }, { replyId }) => <CardWithoutData key={id} card={card} replyId={replyId} />,
);

/** Steps that are shown as cards. Cards at the same place in the text keep this order. */
export const STEP_CARDS: Readonly<Record<CardStep, StepCard>> = {
  show_card: stepCard(
    ({ tools }) => uiCardsOf(tools),
    ({ id, card }, { replyId }) => <UICard key={id} card={card} cardId={`${replyId}:${id}`} />,
  ),
  ask_user_question: stepCard(
    ({ tools, persisted, errored }) => askRecordsOf(tools, persisted || errored ? 'settled' : 'all'),
    (record, { rowId }) => <StepAsk key={record.id} record={record} replyId={rowId} />,
  ),
};
