import { useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { LiveFrameView } from '../live-frame/LiveFrameView';
import { ComputerLiveCard, cardRatio } from './ComputerLiveCard';

type CloudComputerTaskCardProps = {
  /** The assistant is using the computer. */
  live: boolean;
  /** The assistant waits for the user to do something on the computer. */
  asking: boolean;
  conversationId: string;
  onOpen: () => void;
};

export function CloudComputerTaskCard(props: CloudComputerTaskCardProps) {
  const { live, asking, conversationId, onOpen } = props;
  const { t } = useTranslation();
  const [size, setSize] = useState<{ width: number; height: number } | null>(null);
  const isActive = live || asking;
  return (
    <ComputerLiveCard
      tone={asking ? 'attention' : live ? 'live' : 'idle'}
      name={t('computer.cloudComputer')}
      state={asking ? t('browser.needYou') : live ? undefined : t('chat.computerUseDone')}
      actionLabel={t(isActive ? 'chat.computerUseTakeOver' : 'chat.computerUseOpen')}
      onOpen={onOpen}
      ratio={isActive ? cardRatio(size) : undefined}
      pictured={size !== null}
      pictureKey={`cloud:${conversationId}`}
    >
      {isActive && (
        <LiveFrameView
          kind="cloud"
          chat={conversationId}
          keepLast
          showStatus={false}
          onFrameSize={setSize}
          accessibilityLabel={t('computer.screenAlt')}
        />
      )}
    </ComputerLiveCard>
  );
}
