import { useEffect, useRef, useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { bundleUpdater } from '@/platform/system/bundleUpdater';
import { UpdateScreen } from '../poster/UpdateScreen';
import { useDisabledBackButton } from '../poster/useDisabledBackButton';
import { useUpdateCaption } from '../release/useUpdateCaption';
import { useLeaving } from './useLeaving';

const COMPLETE_MS = 950;
const DONE_MS = 1200;

export function InstallScreen({ urgent, onDone }: { urgent: boolean; onDone: () => void }) {
  const { t } = useTranslation();
  const caption = useUpdateCaption(bundleUpdater.state().downloadedCreatedAt);
  const leaving = useLeaving();
  const [complete, setComplete] = useState(false);
  const newest = useRef(onDone);
  newest.current = onDone;
  useDisabledBackButton();
  useEffect(() => {
    const timers = [
      setTimeout(() => setComplete(true), COMPLETE_MS),
      setTimeout(() => newest.current(), DONE_MS),
    ];
    return () => timers.forEach(clearTimeout);
  }, []);
  return (
    <UpdateScreen
      mode="install"
      title={t(urgent ? 'updateScreen.urgent' : 'updateScreen.installing')}
      caption={caption ?? t('updateScreen.keepDrafts')}
      complete={complete}
      leaving={leaving}
    />
  );
}
