/**
 * Push and local notifications of the account. `shell` implements them and registers here, because `auth`
 * can't import from `shell`.
 */
type DeviceNotifications = {
  pushToken(): string | null;
  /** May open the system's permission dialog. */
  registerPush(): Promise<unknown>;
  /** Removes the push token from the server. The request reads token and session synchronously. */
  unregisterPush(): Promise<unknown>;
  clearReminders(): Promise<unknown>;
  clearBadge(): Promise<unknown>;
  dismissDelivered(): Promise<unknown>;
};

const nothing = async () => {};

let notices: DeviceNotifications = {
  pushToken: () => null,
  registerPush: nothing,
  unregisterPush: nothing,
  clearReminders: nothing,
  clearBadge: nothing,
  dismissDelivered: nothing,
};

export const deviceNotifications = () => notices;

/** Must be called once, before the first screen is drawn. */
export function connectDeviceNotifications(shellNotices: DeviceNotifications) {
  notices = shellNotices;
}
