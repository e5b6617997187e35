import { createEvent } from '@/lib/event';
import { together } from '@/lib/together';

let runs = false;
const begins = createEvent();
const ends = createEvent();

/** A call owns the microphone and the loudspeaker: nothing else records or plays meanwhile. */
export const voiceCallInProgress = (): boolean => runs;

/** For what sounds just then. */
export const onVoiceCallBegin = begins.subscribe;
export const onVoiceCallEnd = ends.subscribe;

const recordings = createEvent();
export const announceRecording = recordings.emit;

/** A recording or a call begins: what goes on sounding would be heard in it. */
export function onListening(listener: () => void): () => void {
  return together(onVoiceCallBegin(listener), recordings.subscribe(listener));
}

export function setVoiceCallInProgress(on: boolean) {
  const wasOn = runs;
  runs = on;
  if (on !== wasOn) (on ? begins : ends).emit();
}
