import type { AppRelease } from '@/api/endpoints/devices/appReleases';

/** The server's record of newer versions. Any field may be missing. */
export type { AppRelease };

/** Describes one over-the-air update. The server uses several spellings and types for the fields. */
export type OtaNote = Readonly<Record<string, unknown>>;
