let runs = false;

/** A call owns the microphone and the loudspeaker: nothing else records or plays meanwhile. */
export const voiceCallInProgress = (): boolean => runs;

export function setVoiceCallInProgress(on: boolean) {
  runs = on;
}
