import { pickerBusy } from '@/composer/attachments/pickerAccess';
import { keyboard } from '@/platform/screen/keyboard';
import { appState } from '@/platform/system/appState';
import { isModalOpen } from '@/ui/layout/openModals';
import { focusedInput } from '@/ui/text/focusedInput';
import { holdsSet, registeredComposers } from '../calm/holds';

/** The composer to which a text field belongs. */
const focusedComposer = (input: unknown) =>
  [...registeredComposers().values()].find(({ readInput }) => input && readInput?.() === input);

/** Somebody writes elsewhere than in a composer, whose text is kept. */
function writesInField(): boolean {
  const input = focusedInput();
  return input !== null && !focusedComposer(input);
}

/** The keyboard is away, or stands over a composer in which nothing was written. */
export function keyboardIdle(): boolean {
  if (!keyboard.frame()) return true;
  const composer = focusedComposer(focusedInput());
  return composer ? !composer.readDraft().text.trim() : false;
}

/** Nothing is under way that a switch or a page of ours would break off. */
export const nothingUnderWay = (): boolean =>
  appState.current() === 'active' &&
  !holdsSet() &&
  !pickerBusy() &&
  // What lies over the page doesn't come back with it.
  !isModalOpen() &&
  !writesInField();

export const updateCalm = (ignoresKeyboard = false): boolean =>
  nothingUnderWay() && (ignoresKeyboard || keyboardIdle());
