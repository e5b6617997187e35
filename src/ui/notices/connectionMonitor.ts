type ConnectionMonitor = {
  noteRequestFailure(): void;
  /** True if a network error needs no toast, because the banner shows it or requests are expected to fail. */
  networkErrorIsNoise(): boolean;
};

let monitor: ConnectionMonitor = { noteRequestFailure: () => {}, networkErrorIsNoise: () => false };

export const connectionMonitor = () => monitor;

export const setConnectionMonitor = (connection: ConnectionMonitor) => {
  monitor = connection;
};
