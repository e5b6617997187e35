export const unsentBytes = (socket: WebSocket): number => socket.bufferedAmount;
