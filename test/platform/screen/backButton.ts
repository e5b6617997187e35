import { createBackHandlers } from '@/platform/screen/backHandlers';

const handlers = createBackHandlers();

export const onBackButton = handlers.add;

/** False when nobody dealt with it: the system then leaves the app. */
export const pressBackButton = handlers.press;
