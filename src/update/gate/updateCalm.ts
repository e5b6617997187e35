import { pickerBusy } from '@/composer/attachments/pickerAccess';
import { keyboard } from '@/platform/screen/keyboard';
import { appState } from '@/platform/system/appState';
import { isModalOpen } from '@/ui/layout/openModals';
import { focusedInput } from '@/ui/text/focusedInput';
import { hasHolds, registeredComposers } from '../calm/holds';

const focusedComposer = (input: unknown) =>
  [...registeredComposers().values()].find(({ readInput }) => input && readInput?.() === input);

/** True while the user writes in a field that isn't a composer: only composers store their text. */
function isWritingElsewhere(): boolean {
  const input = focusedInput();
  return input !== null && !focusedComposer(input);
}

/** True if the keyboard is closed, or open for an empty composer. */
export function keyboardIdle(): boolean {
  if (!keyboard.frame()) return true;
  const composer = focusedComposer(focusedInput());
  return composer ? !composer.readDraft().text.trim() : false;
}

export const isNothingInProgress = (): boolean =>
  appState.current() === 'active' &&
  !hasHolds() &&
  !pickerBusy() &&
  // A sheet or dialog doesn't come back after a restart.
  !isModalOpen() &&
  !isWritingElsewhere();

export const updateCalm = ({ ignoresKeyboard = false } = {}): boolean =>
  isNothingInProgress() && (ignoresKeyboard || keyboardIdle());
