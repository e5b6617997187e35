import { sanitizeErrorText, userErrorMessage } from '@/i18n/errorWording';
import { type TextKey, t } from '@/i18n/translation';
import { isRecord } from '@/lib/isRecord';

const TEXTS: ReadonlyMap<unknown, TextKey> = new Map([
  ['DEVICE_OFFLINE', 'computerScreen.offline'],
  ['CONTROL_UPDATE_REQUIRED', 'computerScreen.controlUpdateRequired'],
  ['CONTROL_RECOVERY_REQUIRED', 'computerScreen.recoveryRequired'],
  ['PERMISSION', 'computerScreen.permissionRequired'],
  ['DEVICE_BUSY', 'computerScreen.deviceBusy'],
  ['HUMAN_CONTROL_ACTIVE', 'computerScreen.humanControlActive'],
  ['SESSION_EXPIRED', 'computerScreen.sessionExpired'],
  ['DISPLAY_CHANGED', 'computerScreen.displayChanged'],
  ['PROTECTED_WINDOW', 'computerScreen.protectedWindow'],
  ['HOLD_ENDED', 'computerScreen.holdEnded'],
  ['CONTROL_STOPPED', 'computerScreen.controlStopped'],
  ['NO_IMAGE', 'computerScreen.noImage'],
]);
const NO_ANSWER = 504;

export function failureText(failure: unknown): string {
  if (failure instanceof Error || !isRecord(failure)) return userErrorMessage(failure);
  const known = TEXTS.get(failure.code);
  if (known) return t(known);
  if (failure.status === NO_ANSWER) return t('computerScreen.noResponse');
  return sanitizeErrorText({ message: failure.error, status: failure.status });
}
