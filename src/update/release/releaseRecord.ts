import type { AppRelease } from '@/api/endpoints/devices/appReleases';

/** What the server tells of newer versions. Any of it may be missing. */
export type { AppRelease };

/** What one update of the app's own code brings. Its members come in two ways of writing, and in any shape. */
export type OtaNote = Readonly<Record<string, unknown>>;
