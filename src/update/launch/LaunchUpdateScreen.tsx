import { useEffect, useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { UpdateScreen } from '../poster/UpdateScreen';
import { useDisabledBackButton } from '../poster/useDisabledBackButton';
import { updateSheets } from '../release/updateSheets';
import { useUpdateCaption } from '../release/useUpdateCaption';
import { useIsFadingOut } from '../switching/useIsFadingOut';
import { followLaunchUpdate, skipLaunchUpdate } from './launchUpdate';

const readProgress = () => bundleUpdater.state().downloadProgress;

export function LaunchUpdateScreen() {
  const { t } = useTranslation();
  const [shown, setShown] = useState({ isComplete: false, canSkip: false });
  const caption = useUpdateCaption(bundleUpdater.state().newestCreatedAt);
  const isFadingOut = useIsFadingOut();
  useDisabledBackButton();
  useEffect(() => {
    updateSheets.screen = true;
    const update = followLaunchUpdate(setShown);
    return () => {
      updateSheets.screen = false;
      update.end();
    };
  }, []);
  return (
    <UpdateScreen
      mode="download"
      title={t(shown.isComplete ? 'updateScreen.done' : 'updateScreen.downloading')}
      caption={caption ?? t('updateScreen.keepOnline')}
      readProgress={readProgress}
      complete={shown.isComplete}
      isFadingOut={isFadingOut}
      link={
        shown.canSkip && !isFadingOut
          ? { label: t('updateScreen.skip'), onPress: skipLaunchUpdate }
          : undefined
      }
    />
  );
}
