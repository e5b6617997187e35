import { requireOptionalNativeModule } from 'expo';

const native = requireOptionalNativeModule<{ unsentBytes(socketId: number): number }>('CallSound');

/** React Native never updates `WebSocket.bufferedAmount`, so our module for calls in `modules/` counts the bytes. */
export const unsentBytes = (socket: WebSocket): number =>
  native?.unsentBytes((socket as WebSocket & { _socketId: number })._socketId) ?? 0;
