import { useEffect, useRef, useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { UpdateScreen } from '../poster/UpdateScreen';
import { useDisabledBackButton } from '../poster/useDisabledBackButton';
import { useUpdateCaption } from '../release/useUpdateCaption';
import { useIsFadingOut } from './useIsFadingOut';

/** The bar is full after this time. It is an animation: the new version is already downloaded. */
const COMPLETE_MS = 950;
const CLOSE_MS = 1200;

/** Announces the restart into a new version. A touch meanwhile cancels the restart, unless that is urgent. */
export function InstallScreen({ urgent, onDone }: { urgent: boolean; onDone: () => void }) {
  const { t } = useTranslation();
  const caption = useUpdateCaption(bundleUpdater.state().downloadedCreatedAt);
  const isFadingOut = useIsFadingOut();
  const [isComplete, setComplete] = useState(false);
  const latestOnDone = useRef(onDone);
  latestOnDone.current = onDone;
  useDisabledBackButton();
  useEffect(() => {
    const timers = [
      setTimeout(() => setComplete(true), COMPLETE_MS),
      setTimeout(() => latestOnDone.current(), CLOSE_MS),
    ];
    return () => timers.forEach(clearTimeout);
  }, []);
  return (
    <UpdateScreen
      mode="install"
      title={t(urgent ? 'updateScreen.urgent' : 'updateScreen.installing')}
      caption={caption ?? t('updateScreen.keepDrafts')}
      complete={isComplete}
      isFadingOut={isFadingOut}
    />
  );
}
