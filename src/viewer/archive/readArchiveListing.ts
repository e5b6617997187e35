import { previewModeUrl } from '@/files/previewAddress';
import { readFileJson } from '../fileReads';
import { ARCHIVE_LISTING_MAX_BYTES } from '../viewerLimits';
import { type ArchiveListing, archiveListing } from './archiveListing';

/** What the server finds in an archive. A longer listing is cut, and then can't be read. */
export const readArchiveListing = (uri: string, attempt = 0): Promise<ArchiveListing> =>
  readFileJson(
    previewModeUrl(uri, 'archive'),
    { cacheName: 'archive-listing.json', longest: ARCHIVE_LISTING_MAX_BYTES, attempt },
    archiveListing,
  );
