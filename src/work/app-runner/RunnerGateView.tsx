import { useTranslation } from '@/i18n/translation';
import { ShareNotice } from '@/sharing/ShareNotice';
import { SharePasswordCard } from '@/sharing/SharePasswordCard';
import { shareViewerT } from '@/sharing/texts/shareTexts';
import type { RunnerGate } from './appAccess';

type RunnerGateViewProps = {
  gate: RunnerGate;
  title: string;
  onUnlock: (password: string) => Promise<void>;
  onLeave: () => void;
};

/** Stands in place of an app that this user may not open, or not yet. */
export function RunnerGateView({ gate, title, onUnlock, onLeave }: RunnerGateViewProps) {
  const { i18n } = useTranslation();
  const texts = shareViewerT(i18n.language);
  if (gate.kind === 'password')
    return <SharePasswordCard title={gate.title || title || null} onSubmit={onUnlock} />;
  const isForFriends = gate.kind === 'noAccess';
  return (
    <ShareNotice
      icon={isForFriends ? 'people-outline' : 'lock-closed-outline'}
      title={isForFriends ? texts.noAccessTitle : texts.ownerOnly}
      message={isForFriends ? texts.noAccessMsg : null}
      actionLabel={texts.back}
      onAction={onLeave}
    />
  );
}
