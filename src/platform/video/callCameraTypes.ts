import type { Ref } from 'react';

export type CallCameraHandle = {
  /** A small JPEG in base64; null if the camera has no picture. */
  frame(): Promise<string | null>;
};

export type CallCameraProps = {
  ref: Ref<CallCameraHandle>;
  facing: 'front' | 'back';
  onReady: () => void;
  /** The camera broke down. */
  onFailed: () => void;
  /** There is no camera, or the user doesn't allow its use. */
  onRefused: () => void;
};
