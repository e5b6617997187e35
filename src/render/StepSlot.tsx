import { createContext, type ReactNode, use } from 'react';

/** The chat screen draws the tool steps that stand inside a reply. */
export const StepSlotContext = createContext<((index: number) => ReactNode) | null>(null);

export const StepSlot = ({ index }: { index: number }) => use(StepSlotContext)?.(index) ?? null;
