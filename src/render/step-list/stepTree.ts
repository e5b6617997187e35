import { createContext, type ReactElement, use } from 'react';
import type { View } from 'react-native';
import type { ToolRow } from '@/conversations/reply/toolRows';

export type ToggleStep = (stepId: string, open: boolean, line: View | null) => void;

/** Steps inside a step: those that an agent has made. */
type StepTree = {
  /** By the id of the parent step. */
  children: ReadonlyMap<string, readonly ToolRow[]>;
  renderRow: (step: ToolRow) => ReactElement | null;
};

export const StepTreeContext = createContext<StepTree>({ children: new Map(), renderRow: () => null });

export const useStepTree = () => use(StepTreeContext);
