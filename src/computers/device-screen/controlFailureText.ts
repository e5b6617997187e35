import { sanitizeErrorText, userErrorMessage } from '@/i18n/errorWording';
import { type TextKey, t } from '@/i18n/translation';
import { isRecord } from '@/lib/isRecord';

const TEXT_KEYS: ReadonlyMap<unknown, TextKey> = new Map([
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
const GATEWAY_TIMEOUT = 504;

/** `failure` is an error of the request, or the computer's reply. */
export function failureText(failure: unknown): string {
  if (failure instanceof Error || !isRecord(failure)) return userErrorMessage(failure);
  const textKey = TEXT_KEYS.get(failure.code);
  if (textKey) return t(textKey);
  if (failure.status === GATEWAY_TIMEOUT) return t('computerScreen.noResponse');
  return sanitizeErrorText({ message: failure.error, status: failure.status });
}
