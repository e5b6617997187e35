/*
 * Reduces React Native's app states to three phases, for reading the current one or following
 * changes.
 */
import { AppState, type AppStateStatus } from 'react-native';

export type AppPhase = 'active' | 'inactive' | 'background';

/**
 * Any other status, such as 'unknown', counts as 'inactive', which onAppReturn ignores.
 */
const phaseOf = (status: AppStateStatus): AppPhase =>
  status === 'active' || status === 'background' ? status : 'inactive';

export const appState = {
  current: (): AppPhase => phaseOf(AppState.currentState),
  subscribe(listener: (phase: AppPhase) => void): () => void {
    const subscription = AppState.addEventListener('change', (status) => listener(phaseOf(status)));
    return () => subscription.remove();
  },
};
