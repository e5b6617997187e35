/** What a device tells of a call. Sound is 16 kHz, one channel, 16 bits. */
export type CallSoundEvents = {
  /** The microphone; `hearsItself`: with what the loudspeaker plays. */
  onHeard(pcm: Uint8Array, hearsItself: boolean): void;
  /** The system has taken the sound away, or gives it back. */
  onHold(isHeld: boolean): void;
  /** Ended outside the app: from its notification, or because the device gives no sound any more. */
  onEnd(isBroken: boolean): void;
};

export type CallSoundOptions = {
  /** The call should go on while the app is in the background. */
  background: boolean;
  notificationTitle: string;
  notificationText: string;
  notificationEnd: string;
  notificationChannel: string;
};

/** The microphone and the loudspeaker of one call. */
export type CallSound = {
  /** The call can go on while the app is in the background. */
  readonly background: boolean;
  play(pcm: Uint8Array): void;
  /** Forgets what waits to be heard. */
  hush(): void;
  /** So much of what was played is still to be heard. */
  waitingMs(): number;
  /** Asks the user. Pictures come as JPEG in base64, one a second. `onEnd`: the sharing was ended outside the app. */
  shareScreen(onPicture: (jpeg: string) => void, onEnd: () => void): Promise<boolean>;
  stopSharing(): void;
  /** Lets go of everything. */
  close(): void;
};
