/*
 * Reduces the untyped data of a notification to known text fields.
 */
import { isRecord } from '@/lib/isRecord';

export type NotificationKind = 'ai_reply' | 'app_build' | 'task_reminder' | 'calendar_event';

export type NotificationData = {
  ownerId?: string;
  type?: string;
  route?: string;
  conversationId?: string;
  sessionId?: string;
  clientMessageId?: string;
  appId?: string;
  taskId?: string;
  eventId?: string;
};

/**
 * `satisfies` rejects unknown names but doesn't notice missing ones: a field added to the type is
 * not read until it is also listed here.
 */
const FIELDS = [
  'ownerId',
  'type',
  'route',
  'conversationId',
  'sessionId',
  'clientMessageId',
  'appId',
  'taskId',
  'eventId',
] as const satisfies readonly (keyof NotificationData)[];

export function readNotificationData(value: unknown): NotificationData {
  const data: NotificationData = {};
  if (!isRecord(value)) return data;
  for (const name of FIELDS) {
    const field = value[name];
    // Empty text counts as missing, while a number is kept as text: 5 becomes '5' and 0 becomes
    // '0'.
    if (typeof field === 'string' && field) data[name] = field;
    else if (typeof field === 'number') data[name] = String(field);
  }
  return data;
}
