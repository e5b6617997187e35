import { t } from '@/i18n/translation';
import { askInSystemAlert } from '@/platform/system/systemAlert';
import { openAppSettings } from '@/platform/system/systemLinks';

/** Once refused, access can only be allowed in Android's settings. */
export async function explainPhotosDenied(): Promise<void> {
  const opens = await askInSystemAlert({
    title: t('profile.photoPermission'),
    message: '',
    cancel: t('common.cancel'),
    confirm: t('profile.openSettings'),
  });
  if (opens) await openAppSettings().catch(() => {});
}
