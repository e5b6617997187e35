/** PCM data has 16 kHz, one channel and 16 bits. */
export type CallSoundEvents = {
  /** `hearsItself`: the device can't cancel echo, so the microphone also picks up the loudspeaker. */
  onHeard(pcm: Uint8Array, hearsItself: boolean): void;
  /** The system takes the audio away, e.g. for a phone call, and later returns it. */
  onHold(isHeld: boolean): void;
  /** The user ended the call in its notification or, with `isBroken`, the audio failed. */
  onEnd(isBroken: boolean): void;
};

export type CallSoundOptions = {
  background: boolean;
  notificationTitle: string;
  notificationText: string;
  notificationEnd: string;
  notificationChannel: string;
};

export type CallSound = {
  /** Whether the call can continue in the background. */
  readonly background: boolean;
  play(pcm: Uint8Array): void;
  /** Drops all queued sound. */
  clearQueue(): void;
  /** Length of the sound that is still to be played. */
  queuedMs(): number;
  /**
   * Resolves to whether the user agreed. `onPicture` gets a JPEG in base64 about once a second. `onEnd` is
   * called if the user ends sharing outside the app.
   */
  shareScreen(onPicture: (jpeg: string) => void, onEnd: () => void): Promise<boolean>;
  stopSharing(): void;
  close(): void;
};
