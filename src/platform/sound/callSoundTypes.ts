/** Events of a call's audio. PCM data has 16 kHz, one channel and 16 bits. */
export type CallSoundEvents = {
  /**
   * Sound from the microphone. `hearsItself`: it contains the loudspeaker's sound, because the device can't
   * cancel echo.
   */
  onHeard(pcm: Uint8Array, hearsItself: boolean): void;
  /** Called when the system takes the audio away, e.g. for a phone call, and when it returns it. */
  onHold(isHeld: boolean): void;
  /** Called when the call is ended from its notification or, with `isBroken`, by an audio failure. */
  onEnd(isBroken: boolean): void;
};

export type CallSoundOptions = {
  /** Whether the call should continue in the background. */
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
  hush(): void;
  waitingMs(): number;
  /**
   * Asks the user and resolves to whether they agreed. `onPicture` gets a JPEG in base64 about once a second.
   * `onEnd` is called if the sharing is ended outside the app.
   */
  shareScreen(onPicture: (jpeg: string) => void, onEnd: () => void): Promise<boolean>;
  stopSharing(): void;
  close(): void;
};
