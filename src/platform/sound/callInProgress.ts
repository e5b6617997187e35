import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { createEvent } from '@/lib/event';

let runs = false;
const begins = createEvent();
const ends = createEvent();

/** While a call is running, nothing else may record or play. */
export const voiceCallInProgress = (): boolean => runs;

export const onVoiceCallBegin = begins.subscribe;
export const onVoiceCallEnd = ends.subscribe;

const recordings = createEvent();
export const announceRecording = recordings.emit;

/** For players: called when a recording or a call begins, which would pick up their sound. */
export function onMicrophoneUse(listener: () => void): () => void {
  return combineUnsubscribes(onVoiceCallBegin(listener), recordings.subscribe(listener));
}

export function setVoiceCallInProgress(on: boolean) {
  const wasOn = runs;
  runs = on;
  if (on !== wasOn) (on ? begins : ends).emit();
}
