/*
 * Shows why a shared item isn't open and what the visitor can do about it. A gate that asks for a
 * password gets the password card; the other kinds are turned into a notice, whose buttons are
 * collected in order of importance.
 */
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

/**
 * Holds keys of the texts and not the texts themselves, so noticeOf needs no language.
 */
type Notice = {
  icon: IconName;
  title: keyof ShareViewerTexts;
  message?: keyof ShareViewerTexts;
  signIn?: keyof ShareViewerTexts;
  canRetry?: boolean;
};

/**
 * There is no default case: with strict null checks, a new kind of gate is a type error here until
 * it gets a notice.
 */
function noticeOf(gate: Exclude<ShareGate, { kind: 'password' }>): Notice {
  switch (gate.kind) {
    case 'friendsOnly':
      return { icon: 'people-outline', title: 'friendsOnlyTitle', signIn: 'signInToView' };
    case 'noAccess':
      return { icon: 'people-outline', title: 'noAccessTitle', message: 'noAccessMsg' };
    case 'ownerOnly':
      // Signing in is only offered if the gate says that it can help.
      return {
        icon: 'lock-closed-outline',
        title: 'ownerOnly',
        signIn: gate.canSignIn ? 'signIn' : undefined,
      };
    case 'gone':
      return { icon: 'unlink-outline', title: 'gone' };
    case 'expired':
      return { icon: 'person-circle-outline', title: 'loadFailed', signIn: 'signIn', canRetry: true };
    case 'failed':
      return { icon: 'cloud-offline-outline', title: 'loadFailed', canRetry: true };
  }
}

/** The page that is shown instead of a shared item that can't be opened, or not yet. */
export function ShareViewerGate(props: ShareViewerGateProps) {
  const { gate, signedIn, onUnlock, onSignIn, onRetry, onBack } = props;
  const { i18n } = useTranslation();
  const texts = shareViewerT(i18n.language);
  // Must come before noticeOf, which doesn't accept this kind. Visitors who are signed in get null
  // instead of a way to sign in.
  if (gate.kind === 'password')
    return <SharePasswordCard title={gate.title} onSubmit={onUnlock} onSignIn={signedIn ? null : onSignIn} />;
  const { icon, title, message, signIn, canRetry } = noticeOf(gate);
  const actions = [
    ...(signIn ? [{ label: texts[signIn], run: onSignIn }] : []),
    ...(canRetry ? [{ label: texts.retry, run: onRetry }] : []),
    { label: texts.back, run: onBack },
  ];
  // The notice has room for two actions. An expired session fills both with signing in and
  // retrying, so "back" is left to the page's header; a share that is gone has only "back".
  const [first, second] = actions;
  return (
    <ShareNotice
      icon={icon}
      title={texts[title]}
      message={message && texts[message]}
      actionLabel={first?.label}
      onAction={first?.run}
      secondaryLabel={second?.label}
      onSecondary={second?.run}
    />
  );
}
