import { secureStorage } from '@/platform/storage/secureStorage';

/** Kept for the device, not for an account. */
export const ONBOARDED_KEY = 'duriv.onboarded';

export const markOnboarded = () => secureStorage.setItem(ONBOARDED_KEY, '1').catch(() => {});

/** A storage that can't be read must not bring the welcome page back. */
export const wasOnboarded = () =>
  secureStorage.getItem(ONBOARDED_KEY).then(
    (value) => value === '1',
    () => true,
  );
