import { createContext, type ReactNode, use } from 'react';

/** Renders the tool steps at a position inside a reply. Provided by the chat screen. */
export const StepSlotContext = createContext<((index: number) => ReactNode) | null>(null);

/**
 * A step may contain a reply's text. Steps aren't rendered inside steps, because a step could then contain
 * itself.
 */
export const StepSlot = ({ index }: { index: number }) => {
  const renderStep = use(StepSlotContext);
  return renderStep && <StepSlotContext value={null}>{renderStep(index)}</StepSlotContext>;
};
