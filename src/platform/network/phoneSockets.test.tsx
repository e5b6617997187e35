import { DeviceEventEmitter } from 'react-native';

const mockDevice = { connect: jest.fn(), close: jest.fn() };
jest.mock('react-native/Libraries/WebSocket/NativeWebSocketModule', () => ({
  __esModule: true,
  get default() {
    return mockDevice;
  },
}));

test("a socket that is closed while opening doesn't stay open", () => {
  const { default: PhoneSocket } = jest.requireActual('react-native/Libraries/WebSocket/WebSocket');
  const socket: WebSocket = new PhoneSocket('wss://duriv.example/live');
  const opened = jest.fn();
  socket.onopen = opened;
  socket.close();
  // The native module ignores `close` until the socket is open.
  mockDevice.close.mockClear();
  DeviceEventEmitter.emit('websocketOpen', { id: mockDevice.connect.mock.lastCall?.[3], protocol: '' });
  expect(mockDevice.close).toHaveBeenCalledTimes(1);
  expect(opened).not.toHaveBeenCalled();
});
