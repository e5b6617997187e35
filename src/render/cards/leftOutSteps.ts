import type { ToolRow } from '@/conversations/reply/toolRows';
import { memoize } from '@/lib/memoize';
import { isLeftOut, toolName } from '../steps/rows/toolInput';
import { type CardStep, cardOfTool } from '../steps/rows/toolPresentation';

type LeftOutCardStep = ToolRow & { readonly card: CardStep };

const NONE: readonly LeftOutCardStep[] = [];

const findLeftOutCards = memoize((steps: readonly ToolRow[]): readonly LeftOutCardStep[] => {
  const cards = steps.flatMap((step) => {
    const card = cardOfTool(toolName(step));
    return card && isLeftOut(step, 'output') ? [{ ...step, card }] : [];
  });
  return cards.length ? cards : NONE;
});

/** Steps that show a card whose contents the server has left out of the reply. */
export const leftOutCardsOf = (steps: readonly ToolRow[] | null | undefined): readonly LeftOutCardStep[] =>
  steps?.length ? findLeftOutCards(steps) : NONE;
