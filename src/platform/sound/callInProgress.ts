import { createEvent } from '@/lib/event';

let runs = false;
const begins = createEvent();
const ends = createEvent();

/** A call owns the microphone and the loudspeaker: nothing else records or plays meanwhile. */
export const voiceCallInProgress = (): boolean => runs;

/** For what sounds just then. */
export const onVoiceCallBegin = begins.subscribe;
export const onVoiceCallEnd = ends.subscribe;

export function setVoiceCallInProgress(on: boolean) {
  const wasOn = runs;
  runs = on;
  if (on !== wasOn) (on ? begins : ends).emit();
}
