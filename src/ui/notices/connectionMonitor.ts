/** What the request core knows of the connection. */
type ConnectionMonitor = {
  noteRequestFailure(): void;
  /** Failed calls are to be expected right now, or the status of the connection says it already. */
  networkErrorIsNoise(): boolean;
};

let monitor: ConnectionMonitor = { noteRequestFailure: () => {}, networkErrorIsNoise: () => false };

export const connectionMonitor = () => monitor;

/** The shell joins the request core to the notices at start. */
export const connectMonitor = (connection: ConnectionMonitor) => {
  monitor = connection;
};
