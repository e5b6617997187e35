import { secureStorage } from '@/platform/storage/secureStorage';

export const ONBOARDED_KEY = 'duriv.onboarded';

export const markOnboarded = () => secureStorage.setItem(ONBOARDED_KEY, '1').catch(() => {});

/** If storage can't be read, the welcome page must not appear again. */
export const wasOnboarded = () =>
  secureStorage.getItem(ONBOARDED_KEY).then(
    (value) => value === '1',
    () => true,
  );
