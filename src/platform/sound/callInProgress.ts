import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { createEvent } from '@/lib/event';

let isInCall = false;
const callBegin = createEvent();
const callEnd = createEvent();

export const voiceCallInProgress = (): boolean => isInCall;

export const onVoiceCallBegin = callBegin.subscribe;
export const onVoiceCallEnd = callEnd.subscribe;

const recordingBegin = createEvent();
export const announceRecording = recordingBegin.emit;

/**
 * Called when a recording or call begins; players must pause, because the microphone would pick up their
 * sound.
 */
export function onMicrophoneUse(listener: () => void): () => void {
  return combineUnsubscribes(onVoiceCallBegin(listener), recordingBegin.subscribe(listener));
}

export function setVoiceCallInProgress(on: boolean) {
  const wasInCall = isInCall;
  isInCall = on;
  if (on !== wasInCall) (on ? callBegin : callEnd).emit();
}
