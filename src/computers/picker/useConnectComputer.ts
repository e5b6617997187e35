/*
 * Connects to one computer at a time and reports the outcome as a value, not as an exception.
 * `connect` replaces any earlier attempt, looks the computer up in a new list and then asks for
 * the connection. A ref holds the current attempt, and an attempt that is no longer in it has its
 * result dropped.
 */
import { useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import type { LocalDevice } from '@/api/endpoints/devices/computers';
import { ApiError, TIMED_OUT } from '@/api/request/apiError';
import { userErrorMessage } from '@/i18n/errorWording';
import { type TextKey, t } from '@/i18n/translation';

const LIST_TIMEOUT_MS = 10_000;

/**
 * Carries a text key instead of a finished text; `problemText` translates it.
 */
class Unreachable extends Error {
  constructor(readonly textKey: TextKey) {
    super(textKey);
  }
}

/**
 * The list is requested first, so a computer that is no longer in it fails as unavailable without
 * a connection request.
 */
async function connectComputer(deviceId: string, signal: AbortSignal): Promise<LocalDevice> {
  const { devices } = await api.listLocalDevices({ signal, timeoutMs: LIST_TIMEOUT_MS });
  const device = devices?.find(({ device_id }) => device_id === deviceId);
  if (!device) throw new Unreachable('chat.localDeviceUnavailable');
  const { ok, code } = await api.connectLocalDevice(deviceId, { signal });
  if (ok) return device;
  throw new Unreachable(
    code === 'LOCAL_RELAY_TIMEOUT' ? 'chat.localDeviceTimeout' : 'chat.localDeviceUnavailable',
  );
}

function problemText(failure: unknown): string {
  if (failure instanceof Unreachable) return t(failure.textKey);
  const hasTimedOut = failure instanceof ApiError && failure.code === TIMED_OUT;
  return hasTimedOut ? t('chat.localDeviceTimeout') : userErrorMessage(failure);
}

/** Connects to a computer before it is chosen, one at a time. Closing the picker cancels the connection. */
export function useConnectComputer(isOpen: boolean) {
  const [connectingId, setConnectingId] = useState<string | null>(null);
  const currentAttempt = useRef<AbortController>(undefined);

  // Also runs as the effect's cleanup, so unmounting an open picker aborts the attempt, too.
  function cancel() {
    currentAttempt.current?.abort();
    currentAttempt.current = undefined;
    setConnectingId(null);
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: only closing the picker cancels the connection
  useEffect(() => (isOpen ? cancel : undefined), [isOpen]);

  /** Resolves to the connected computer, or to the reason why it can't be reached; null if cancelled. */
  async function connect(deviceId: string): Promise<{ device: LocalDevice } | { problem: string } | null> {
    cancel();
    const attempt = new AbortController();
    currentAttempt.current = attempt;
    setConnectingId(deviceId);
    // Both outcomes become values, so `connect` doesn't reject if the list or the connection
    // fails.
    const result = await connectComputer(deviceId, attempt.signal).then(
      (device) => ({ device }),
      (failure: unknown) => ({ problem: problemText(failure) }),
    );
    // Must come before the state is cleared: if a newer attempt has started, `connectingId`
    // belongs to that one. It also discards the error that an abort causes.
    if (currentAttempt.current !== attempt) return null;
    currentAttempt.current = undefined;
    setConnectingId(null);
    return result;
  }

  return { connectingId, connect, cancel };
}
