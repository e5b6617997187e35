/** What the device does for the signed-in account from outside the app. The shell knows how. */
export type DeviceNotices = {
  pushToken(): string | null;
  /** May show the system's question. */
  registerPush(): Promise<unknown>;
  /** Has the server forget this device. Takes the token and the account's rights when called. */
  unregisterPush(): Promise<unknown>;
  clearReminders(): Promise<unknown>;
  clearBadge(): Promise<unknown>;
  dismissDelivered(): Promise<unknown>;
};

const nothing = async () => {};

let notices: DeviceNotices = {
  pushToken: () => null,
  registerPush: nothing,
  unregisterPush: nothing,
  clearReminders: nothing,
  clearBadge: nothing,
  dismissDelivered: nothing,
};

export const deviceNotices = () => notices;

/** To be called once, before the first screen. */
export function connectDeviceNotices(shellNotices: DeviceNotices) {
  notices = shellNotices;
}
