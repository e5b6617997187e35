/*
 * Checks which data `dismissDelivered` hands to its callback for different entries in the tray.
 */
import * as device from 'expo-notifications';
import { notifications } from './notifications';

jest.mock('expo-notifications', () => ({ getPresentedNotificationsAsync: jest.fn() }));
// No system dialog is opened here, so an empty module is enough.
jest.mock('./appLeft', () => ({}));

test('a notification that Firebase has shown has no data, though Android gives it some of its own', async () => {
  const inTray = (identifier: string, data: object) => ({ request: { identifier, content: { data } } });
  // Both foreign entries start like this, but just the one that continues with `tag=` counts as
  // shown by Firebase; `id=7` keeps its data.
  const notOurs = 'expo-notifications://foreign_notifications?';
  jest
    .spyOn(device, 'getPresentedNotificationsAsync')
    .mockResolvedValue([
      inTray(`${notOurs}tag=FCM-Notification%3A5&id=0`, { 'android.title': 'Ben' }),
      inTray(`${notOurs}id=7`, { 'android.title': 'Playing' }),
      inTray('7', { type: 'ai_reply' }),
    ] as device.Notification[]);
  // False keeps the entries in the tray, so the mocked library needs no function for dismissing.
  const shouldDismiss = jest.fn(() => false);
  await notifications.dismissDelivered(shouldDismiss);
  expect(shouldDismiss.mock.calls).toEqual([
    [null],
    [{ 'android.title': 'Playing' }],
    [{ type: 'ai_reply' }],
  ]);
});
