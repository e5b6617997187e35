import { requireOptionalNativeModule } from 'expo';

const native = requireOptionalNativeModule<{ unsentBytes(socketId: number): number }>('CallSound');

/** So much of what was given to a socket waits to be sent. Phones have it in the system alone. */
export const unsentBytes = (socket: WebSocket): number =>
  native?.unsentBytes((socket as WebSocket & { _socketId: number })._socketId) ?? 0;
