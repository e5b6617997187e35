/** `shell` implements these functions, because `auth` can't import from `shell`. */
type DeviceNotifications = {
  pushToken(): string | null;
  registerPush(): Promise<unknown>;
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
