/** Comes from outside: each reader has to validate it. */
export type NotificationData = Readonly<Record<string, unknown>>;

/** "askable": the system would still show its permission dialog. */
export type NotificationPermission = 'granted' | 'askable' | 'denied';

type ScheduledNotification = { id: string; data: NotificationData };

export type NotificationPlan = {
  title: string;
  body: string;
  data: NotificationData;
  at: Date;
  channelId: string;
};

export type NotificationTap = {
  id: string;
  /** Tells whether the notification itself or one of its buttons was tapped. */
  actionId: string;
  data: NotificationData | null;
};

type NotificationChannel = { id: string; name: string; vibration: readonly number[] };

export type Notifications = {
  permission(): Promise<NotificationPermission>;
  askPermission(): Promise<boolean>;
  /** Notifications in this channel pop up with sound and vibration. */
  makeChannel(channel: NotificationChannel): Promise<void>;
  pushToken(): Promise<string | null>;
  dropPushToken(): Promise<void>;

  scheduled(): Promise<readonly ScheduledNotification[]>;
  schedule(plan: NotificationPlan): Promise<void>;
  cancel(id: string): Promise<void>;
  cancelAll(): Promise<void>;

  setBadge(count: number): Promise<void>;
  /**
   * Removes all notifications from the tray, or only those for which `shouldDismiss` returns true. The data is null
   * if Android doesn't tell it.
   */
  dismissDelivered(shouldDismiss?: (data: NotificationData | null) => boolean): Promise<void>;

  /** Decides which notifications appear while the app is running. */
  setDisplayRule(shouldShow: (data: NotificationData) => boolean): void;
  onArrival(listener: (data: NotificationData) => void): () => void;
  /** The tap may have started the app. */
  lastTap(): NotificationTap | null;
  forgetLastTap(): void;
  onTap(listener: (tap: NotificationTap) => void): () => void;
};
