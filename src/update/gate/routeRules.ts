import { lateReloadPossible } from '../carry-over/reloadFlags';
import { gate } from './gateState';

/** Pages for signing in and first steps. Updates neither appear nor start there. */
export const NOT_HERE = /^\/(login|forgot-password|profile-setup|onboarding)?$/;

/** Pages that can't be opened again in the same state. */
const SWITCH_UNSAFE = /^\/(app-run|browser|shared-chat|shared-file|computer-screen|context-chat|web)(\/|$)/;

export const switchUnsafeHere = (path = gate.get().page.pathname): boolean =>
  NOT_HERE.test(path) || SWITCH_UNSAFE.test(path);

/** A delayed restart would open this conversation again, so the conversation must not be deleted. */
export const lateReloadWouldReopen = (conversationId: string): boolean =>
  lateReloadPossible() && conversationId !== '' && conversationId === gate.get().page.params.id;
