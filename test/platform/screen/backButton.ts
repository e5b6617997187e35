import { createBackHandlers } from '@/platform/screen/backHandlers';

const handlers = createBackHandlers();

export const onBackButton = handlers.add;

/** False when no handler dealt with it: Android then leaves the app. */
export const pressBackButton = handlers.press;
