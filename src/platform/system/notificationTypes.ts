/** What a notification carries for the app. Its reader decides what it means. */
export type NotificationData = Readonly<Record<string, unknown>>;

/** "askable": the system would still show its question. */
export type NotificationPermission = 'granted' | 'askable' | 'denied';

export type ScheduledNotification = { id: string; data: NotificationData };

export type NotificationPlan = {
  title: string;
  body: string;
  data: NotificationData;
  at: Date;
  channelId: string;
};

export type NotificationTap = {
  /** Of the notification. */
  id: string;
  /** What was tapped: the notification itself or one of its buttons. */
  actionId: string;
  data: NotificationData | null;
};

export type NotificationChannel = { id: string; name: string; vibration: readonly number[] };

export type Notifications = {
  permission(): Promise<NotificationPermission>;
  /** Shows the system's question. */
  askPermission(): Promise<boolean>;
  /** Notifications of a channel interrupt, sound and vibrate. */
  makeChannel(channel: NotificationChannel): Promise<void>;
  /** The address of this device for push messages; null when it has none. */
  pushToken(): Promise<string | null>;
  /** Gives that address up: what is still sent there reaches nobody. Fails without a network. */
  dropPushToken(): Promise<void>;

  scheduled(): Promise<readonly ScheduledNotification[]>;
  schedule(plan: NotificationPlan): Promise<void>;
  cancel(id: string): Promise<void>;
  cancelAll(): Promise<void>;

  setBadge(count: number): Promise<void>;
  /** Clears the tray of what the app has shown there: of everything, or of what `goes` says. */
  dismissDelivered(goes?: (data: NotificationData) => boolean): Promise<void>;

  /** Decides about each notification that comes while the app runs. */
  setDisplayRule(shows: (data: NotificationData) => boolean): void;
  onArrival(listener: (data: NotificationData) => void): () => void;
  /** The newest tap that nobody has forgotten yet; it may have started the app. */
  lastTap(): NotificationTap | null;
  forgetLastTap(): void;
  onTap(listener: (tap: NotificationTap) => void): () => void;
};
