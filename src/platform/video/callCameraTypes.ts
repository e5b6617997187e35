import type { Ref } from 'react';

export type CallCameraHandle = {
  /** What the camera sees, as small JPEG in base64; null when there is nothing to be had. */
  frame(): Promise<string | null>;
};

export type CallCameraProps = {
  ref: Ref<CallCameraHandle>;
  facing: 'front' | 'back';
  onReady: () => void;
  /** It shows nothing any more. */
  onFailed: () => void;
  /** The user, or the device, doesn't let it see. Phones are asked before. */
  onRefused: () => void;
};
