import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { createEvent } from '@/lib/event';

let runs = false;
const begins = createEvent();
const ends = createEvent();

export const voiceCallInProgress = (): boolean => runs;

export const onVoiceCallBegin = begins.subscribe;
export const onVoiceCallEnd = ends.subscribe;

const recordings = createEvent();
export const announceRecording = recordings.emit;

/**
 * Called when a recording or call begins; players must pause, because the microphone would pick up their
 * sound.
 */
export function onMicrophoneUse(listener: () => void): () => void {
  return combineUnsubscribes(onVoiceCallBegin(listener), recordings.subscribe(listener));
}

export function setVoiceCallInProgress(on: boolean) {
  const wasOn = runs;
  runs = on;
  if (on !== wasOn) (on ? begins : ends).emit();
}
