import { useRef } from 'react';
import { useTranslation } from '@/i18n/translation';
import { ComputerLiveCard } from './ComputerLiveCard';

type CloudComputerTaskCardProps = {
  /** The reply that uses it still runs. */
  live: boolean;
  /** It waits for the user. */
  asking: boolean;
  onOpen: () => void;
};

/** The cloud computer at work for a reply. Replies of old don't show it. */
export function CloudComputerTaskCard({ live, asking, onOpen }: CloudComputerTaskCardProps) {
  const { t } = useTranslation();
  const wasActive = useRef(false);
  const isActive = live || asking;
  wasActive.current ||= isActive;
  if (!wasActive.current) return null;
  return (
    <ComputerLiveCard
      tone={asking ? 'attention' : live ? 'live' : 'idle'}
      name={t('computer.cloudComputer')}
      state={asking ? t('browser.needYou') : live ? undefined : t('chat.computerUseDone')}
      actionLabel={t(isActive ? 'chat.computerUseTakeOver' : 'chat.computerUseOpen')}
      onOpen={onOpen}
    />
  );
}
