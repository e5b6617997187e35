import { screenSize } from '@/platform/screen/screenSize';
import { isAsking, onAppReturn } from '@/platform/system/appLeft';
import { createReading, createRest } from './fingerRest';

/** Another app, as a game, can bring this one up under a finger that taps on. */
const rest = createRest();

// Who has answered the system, or picked a photo, means what they tap next.
onAppReturn(() => {
  if (!isAsking() && !screenSize.restsInSplitScreen()) rest.begin();
});

/** Who answers a question may press once more, and what was written below has the keys and the finger again. */
const answered = createReading();
export const noteAnswered = () => answered.begin();
export const isPastAnswer = (): boolean => answered.isOver();
/** Whoever writes on has seen what lies there. */
export const noteWritten = () => answered.end();

let untouched = false;

/** A link has started the app, or brought it up. */
export function noteBroughtUp() {
  untouched = true;
}

/** Whether nobody has pressed anything since a link has brought the app up. */
export const isUntouched = () => untouched;

/** Whether a press, also of the keyboard's "send", can have been meant for this app. */
export function isMeantHere(): boolean {
  const isMeant = rest.isOver();
  if (isMeant) untouched = false;
  return isMeant;
}
