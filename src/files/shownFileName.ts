import { withoutUnseenSigns } from '@/lib/unseenSigns';

/** A file's name as people read it: nothing in it can turn it around or push its ending out of sight. */
export const shownFileName = (name: string | null | undefined): string =>
  withoutUnseenSigns((name ?? '').replace(/\s+/g, ' ')).trim();
