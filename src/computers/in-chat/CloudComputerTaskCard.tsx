import { useTranslation } from '@/i18n/translation';
import { ComputerLiveCard } from './ComputerLiveCard';

type CloudComputerTaskCardProps = {
  /** The reply that uses it still runs. */
  live: boolean;
  /** It waits for the user. */
  asking: boolean;
  onOpen: () => void;
};

/** The cloud computer at work for a reply. */
export function CloudComputerTaskCard({ live, asking, onOpen }: CloudComputerTaskCardProps) {
  const { t } = useTranslation();
  return (
    <ComputerLiveCard
      tone={asking ? 'attention' : live ? 'live' : 'idle'}
      name={t('computer.cloudComputer')}
      state={asking ? t('browser.needYou') : live ? undefined : t('chat.computerUseDone')}
      actionLabel={t(live || asking ? 'chat.computerUseTakeOver' : 'chat.computerUseOpen')}
      onOpen={onOpen}
    />
  );
}
