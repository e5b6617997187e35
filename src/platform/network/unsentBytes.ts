import { requireOptionalNativeModule } from 'expo';

const native = requireOptionalNativeModule<{ unsentBytes(socketId: number): number }>('CallSound');

/** Bytes that were passed to a socket and haven't been sent. React Native's `bufferedAmount` doesn't tell. */
export const unsentBytes = (socket: WebSocket): number =>
  native?.unsentBytes((socket as WebSocket & { _socketId: number })._socketId) ?? 0;
