import { createContext, type ReactNode, use } from 'react';

/** The chat screen draws the tool steps that stand inside a reply. */
export const StepSlotContext = createContext<((index: number) => ReactNode) | null>(null);

/** Steps hold texts of others: no step stands inside a step, or one could hold itself. */
export const StepSlot = ({ index }: { index: number }) => {
  const draw = use(StepSlotContext);
  return draw && <StepSlotContext value={null}>{draw(index)}</StepSlotContext>;
};
