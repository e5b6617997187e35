import { lateReloadPossible } from '../carry-over/reloadFlags';
import { gate } from './gateState';

/** Signing in and first steps: there nothing is shown of updates, and nothing switched. */
export const NOT_HERE = /^\/(login|forgot-password|profile-setup|onboarding)?$/;

/** Pages that can't be opened again as they are. */
const SWITCH_UNSAFE = /^\/(app-run|browser|shared-chat|shared-file|computer-screen|context-chat|web)(\/|$)/;

export const switchUnsafeHere = (path = gate.get().page.pathname): boolean =>
  NOT_HERE.test(path) || SWITCH_UNSAFE.test(path);

/** A restart that comes late would open this conversation again: it has to be there still. */
export const lateReloadWouldReopen = (conversationId: string): boolean =>
  lateReloadPossible() && conversationId !== '' && conversationId === gate.get().page.params.id;
