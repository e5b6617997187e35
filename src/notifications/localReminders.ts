/*
 * Keeps the reminders scheduled on the device in step with the user's tasks and calendar events.
 * Both sync functions pass a plan builder to `replaceReminders`, which waits its turn in one
 * queue, cancels the scheduled reminders of its kind and schedules the new plans. Counters noted
 * at the time of the call tell a waiting or running request that a newer request or a clearing has
 * overtaken it, and the session tells it that the account has changed.
 */
import { session } from '@/api/session/session';
import { t } from '@/i18n/translation';
import { pause } from '@/lib/pause';
import { createQueue } from '@/lib/queue';
import { notifications } from '@/platform/system/notifications';
import type { NotificationPlan } from '@/platform/system/notificationTypes';
import { type NotificationKind, readNotificationData } from './notificationData';
import { ensureNotificationPermission } from './notificationPermission';
import { isPushRegisteredFor, registerForPushToken } from './pushRegistration';
import { type CalendarEvent, eventReminders, type Todo, todoReminders } from './reminderPlans';

type ReminderKind = Extract<NotificationKind, 'task_reminder' | 'calendar_event'>;

/** Where Google can't be reached, registering takes up to a minute, in which the user may leave the app. */
const REGISTRATION_WAIT_MS = 2000;

const runInTurn = createQueue();
let timesCleared = 0;
const latestRequest: Record<ReminderKind, number> = { task_reminder: 0, calendar_event: 0 };

async function cancelKind(kind: ReminderKind) {
  for (const { id, data } of await notifications.scheduled()) {
    // An entry with neither a type nor a `taskId` belongs to no kind and stays scheduled.
    const { type, taskId } = readNotificationData(data);
    // Reminders of earlier versions have no type.
    if ((type ?? (taskId && 'task_reminder')) === kind) await notifications.cancel(id);
  }
}

/** Replaces all scheduled reminders of one kind. Of several waiting requests, only the latest does anything. */
function replaceReminders(
  kind: ReminderKind,
  ownerId: string | null,
  plans: (owner: string) => NotificationPlan[] | Promise<NotificationPlan[]>,
): Promise<void> {
  if (!ownerId || ownerId !== session.getUserId()) return Promise.resolve();
  latestRequest[kind] += 1;
  const thisRequest = latestRequest[kind];
  const timesClearedBefore = timesCleared;
  const isCurrent = () =>
    thisRequest === latestRequest[kind] &&
    timesClearedBefore === timesCleared &&
    ownerId === session.getUserId();

  return runInTurn(async () => {
    // Checked again after the permission question, since the user can take long to answer it.
    if (!isCurrent() || !(await ensureNotificationPermission()) || !isCurrent()) return;
    const planned = await plans(ownerId);
    if (!isCurrent()) return;
    // Cancelling comes after planning, so a plan builder that fails leaves the old reminders in
    // place.
    await cancelKind(kind);
    for (const plan of planned) {
      if (!isCurrent()) return;
      // One plan that can't be scheduled doesn't stop the rest.
      await notifications.schedule(plan).catch(() => {});
    }
  }).catch(() => {});
}

/** Registered devices get these reminders from the server, by push. */
export const syncReminderNotifications = (todos: readonly Todo[], ownerId = session.getUserId()) =>
  replaceReminders('task_reminder', ownerId, async (owner) => {
    const registering = registerForPushToken();
    await Promise.race([registering, pause(REGISTRATION_WAIT_MS)]);
    // An empty list still cancels the reminders scheduled earlier.
    if (isPushRegisteredFor(owner)) return [];
    // If registration succeeds after the wait, the local reminders would repeat those sent by
    // push, so they are removed then.
    void registering.then(() => {
      if (isPushRegisteredFor(owner)) void replaceReminders('task_reminder', owner, () => []);
    });
    return todoReminders(todos, owner, t, Date.now());
  });

export const syncCalendarNotifications = (events: readonly CalendarEvent[], ownerId = session.getUserId()) =>
  replaceReminders('calendar_event', ownerId, (owner) => eventReminders(events, owner, t, Date.now()));

export function clearAllReminderNotifications(): Promise<void> {
  // Raised before queueing, so that a running replacement stops at its next check and `cancelAll`
  // then removes what it had already scheduled.
  timesCleared += 1;
  return runInTurn(notifications.cancelAll).catch(() => {});
}

export const dismissDeliveredNotifications = () => notifications.dismissDelivered().catch(() => {});
