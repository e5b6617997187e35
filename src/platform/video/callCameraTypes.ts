import type { Ref } from 'react';

export type CallCameraHandle = {
  /** The camera's current picture as small JPEG in base64; null if there is none. */
  frame(): Promise<string | null>;
};

export type CallCameraProps = {
  ref: Ref<CallCameraHandle>;
  facing: 'front' | 'back';
  onReady: () => void;
  onFailed: () => void;
  /** The user or the browser refuses access. Not called on phones, where permission is requested before. */
  onRefused: () => void;
};
