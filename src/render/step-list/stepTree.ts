import { createContext, type ReactElement, use } from 'react';
import type { View } from 'react-native';
import type { ToolRow } from '@/conversations/reply/toolRows';

export type ToggleStep = (stepId: string, open: boolean, line: View | null) => void;

type StepTree = {
  children: ReadonlyMap<string, readonly ToolRow[]>;
  row: (step: ToolRow) => ReactElement | null;
};

export const StepTreeContext = createContext<StepTree>({ children: new Map(), row: () => null });

export const useStepTree = () => use(StepTreeContext);
