/*
 * Turns tasks and calendar events into plans for notifications at their due or start times. Both
 * builders pass their items through `upcoming`, then attach the texts, the owner and a route to
 * the chat tab. The type written into the data is what later lets the reminders of one kind be
 * found and cancelled.
 */
import type { Translate } from '@/i18n/translation';
import { timestampMillis } from '@/lib/timestamps';
import type { NotificationPlan } from '@/platform/system/notificationTypes';
import type { NotificationData } from './notificationData';
import { CHANNEL_ID } from './notificationPermission';

/**
 * Applies to each kind separately, so tasks and events can have 30 reminders each.
 */
const MAX_REMINDERS = 30;
const OWN_CALENDAR_PROVIDER = 'duriv';

export type Todo = { id: string | number; title?: string | null; due_at?: string | null };
export type CalendarEvent = {
  id: string | number;
  title?: string | null;
  start_at?: string | null;
  deleted_at?: string | null;
  external_provider?: string | null;
};

/**
 * Sorting has to come before the cut: of 40 future items, the 30 soonest remain. An item due
 * exactly at `now` is left out, and so is one whose time is NaN, because comparing NaN gives
 * false.
 */
function upcoming<T>(items: readonly T[], timeOf: (item: T) => string | null | undefined, now: number) {
  return items
    .map((item) => ({ item, at: timestampMillis(timeOf(item)) }))
    .filter(({ at }) => at > now)
    .sort((a, b) => a.at - b.at)
    .slice(0, MAX_REMINDERS);
}

const plan = (at: number, title: string, body: string, data: NotificationData): NotificationPlan => ({
  title,
  body,
  data,
  at: new Date(at),
  channelId: CHANNEL_ID,
});

/** A new `tabNonce` makes the page switch to the tab again, even if the page is already open. */
const todayRoute = (visitId: string) => `/(tabs)/mine?tab=chat&tabNonce=${encodeURIComponent(visitId)}`;

export const todoReminders = (todos: readonly Todo[], ownerId: string, t: Translate, now: number) =>
  upcoming(todos, ({ due_at }) => due_at, now).map(({ item: { id, title }, at }) =>
    plan(at, t('notifications.reminderTitle'), title || t('notifications.reminderBody'), {
      type: 'task_reminder',
      ownerId,
      taskId: String(id),
      route: todayRoute(`todo-${String(id).slice(0, 8)}`),
    }),
  );

/** Other calendars send reminders for their own events. */
export const eventReminders = (
  events: readonly CalendarEvent[],
  ownerId: string,
  t: Translate,
  now: number,
) =>
  upcoming(
    events.filter(
      ({ deleted_at, external_provider }) => !deleted_at && external_provider === OWN_CALENDAR_PROVIDER,
    ),
    ({ start_at }) => start_at,
    now,
  ).map(({ item: { id, title }, at }) =>
    plan(at, t('notifications.calendarTitle'), title || t('notifications.calendarBody'), {
      type: 'calendar_event',
      ownerId,
      eventId: String(id),
      route: todayRoute(`event-${id}`),
    }),
  );
