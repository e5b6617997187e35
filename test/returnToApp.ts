import { AppState } from 'react-native';

/** Another app was in front, and this one comes up again. */
export function returnToApp() {
  for (const phase of ['background', 'active'] as const) {
    for (const [, hear] of jest.mocked(AppState.addEventListener).mock.calls) hear(phase);
  }
}
