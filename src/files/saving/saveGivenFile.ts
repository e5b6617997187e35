import { t } from '@/i18n/translation';
import { safeFileName } from '@/platform/files/fileNames';
import { shareContentAs } from '@/platform/files/shareFile';
import { askInSheet } from '@/ui/sheets/askInSheet';
import { shareMime } from './generatedFiles';
import type { GivenFile } from './givenFiles';

/** `asker`: who wants it saved, when that is asked about first. False when the user doesn't want the file. */
export async function saveGivenFile({ name, base64 }: GivenFile, asker: string | null): Promise<boolean> {
  if (base64 === null) throw new Error('The page could not give the file');
  const isWanted =
    asker === null ||
    (await askInSheet({
      title: asker,
      message: safeFileName(name),
      confirm: t('common.save'),
      cancel: t('common.cancel'),
    }));
  if (isWanted) await shareContentAs(base64, name, shareMime(name));
  return isWanted;
}
