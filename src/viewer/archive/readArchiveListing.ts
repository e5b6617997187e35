import { previewModeUrl } from '@/files/previewAddress';
import { readFileJson } from '../fileReading';
import { ARCHIVE_LISTING_MAX_BYTES } from '../viewerLimits';
import { type ArchiveListing, archiveListing } from './archiveListing';

export const readArchiveListing = (uri: string, attempt = 0): Promise<ArchiveListing> =>
  readFileJson(
    previewModeUrl(uri, 'archive'),
    { cacheName: 'archive-listing.json', maxLength: ARCHIVE_LISTING_MAX_BYTES, attempt },
    archiveListing,
  );
