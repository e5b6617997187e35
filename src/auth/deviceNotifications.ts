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

let notifications: DeviceNotifications = {
  pushToken: () => null,
  registerPush: nothing,
  unregisterPush: nothing,
  clearReminders: nothing,
  clearBadge: nothing,
  dismissDelivered: nothing,
};

export const deviceNotifications = () => notifications;

/** Must be called once, before the first screen is drawn. */
export function connectDeviceNotifications(shellNotifications: DeviceNotifications) {
  notifications = shellNotifications;
}
