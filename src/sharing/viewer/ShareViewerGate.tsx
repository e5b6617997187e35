import { useTranslation } from '@/i18n/translation';
import type { IconName } from '@/ui/icons/Ionicons';
import { ShareNotice } from '../ShareNotice';
import { SharePasswordCard } from '../SharePasswordCard';
import { shareViewerT } from '../texts/shareTexts';
import type { ShareViewerTexts } from '../texts/shareViewerCopy';
import type { ShareGate } from './shareGate';

type ShareViewerGateProps = {
  gate: ShareGate;
  signedIn: boolean;
  onUnlock: (password: string) => Promise<unknown>;
  onSignIn: () => void;
  onRetry: () => void;
  onBack: () => void;
};

type Notice = {
  icon: IconName;
  title: keyof ShareViewerTexts;
  message?: keyof ShareViewerTexts;
  signIn?: keyof ShareViewerTexts;
  canRetry?: boolean;
};

function noticeOf(gate: Exclude<ShareGate, { kind: 'password' }>): Notice {
  switch (gate.kind) {
    case 'friendsOnly':
      return { icon: 'people-outline', title: 'friendsOnlyTitle', signIn: 'signInToView' };
    case 'noAccess':
      return { icon: 'people-outline', title: 'noAccessTitle', message: 'noAccessMsg' };
    case 'ownerOnly':
      return {
        icon: 'lock-closed-outline',
        title: 'ownerOnly',
        signIn: gate.signIn ? 'signIn' : undefined,
      };
    case 'gone':
      return { icon: 'unlink-outline', title: 'gone' };
    case 'expired':
      return { icon: 'person-circle-outline', title: 'loadFailed', signIn: 'signIn', canRetry: true };
    case 'failed':
      return { icon: 'cloud-offline-outline', title: 'loadFailed', canRetry: true };
  }
}

export function ShareViewerGate({ gate, signedIn, ...on }: ShareViewerGateProps) {
  const { i18n } = useTranslation();
  const texts = shareViewerT(i18n.language);
  if (gate.kind === 'password')
    return (
      <SharePasswordCard title={gate.title} onSubmit={on.onUnlock} onSignIn={signedIn ? null : on.onSignIn} />
    );
  const { icon, title, message, signIn, canRetry } = noticeOf(gate);
  const retry = canRetry && { label: texts.retry, run: on.onRetry };
  const back = { label: texts.back, run: on.onBack };
  const first = signIn ? { label: texts[signIn], run: on.onSignIn } : retry || back;
  const second = signIn && retry ? retry : back;
  return (
    <ShareNotice
      icon={icon}
      title={texts[title]}
      message={message && texts[message]}
      actionLabel={first.label}
      onAction={first.run}
      {...(second !== first && { secondaryLabel: second.label, onSecondary: second.run })}
    />
  );
}
