import { lateReloadPossible } from '../carry-over/reloadFlags';
import { gate } from './gateState';

/** Start page, signing in and first steps. These pages have no sidebar, and updates neither appear nor start there. */
const NOT_HERE = /^\/(login|forgot-password|profile-setup|onboarding)?$/;
export const isSignInPage = (path: string): boolean => NOT_HERE.test(path);

/** Pages that can't be opened again in the same state. */
const SWITCH_UNSAFE =
  /^\/(app-run|browser|shared-chat|shared-file|computer-screen|ssh-server|context-chat|web)(\/|$)/;

export const switchUnsafeHere = (path = gate.get().page.pathname): boolean =>
  isSignInPage(path) || SWITCH_UNSAFE.test(path);

/** A delayed restart would open this conversation again, so the conversation must not be deleted. */
export const lateReloadWouldReopen = (conversationId: string): boolean =>
  lateReloadPossible() && conversationId !== '' && conversationId === gate.get().page.params.id;
