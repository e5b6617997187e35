import { useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { ShareWorkSheet } from '@/sharing/ShareWorkSheet';
import { IconButton } from '@/ui/header/IconButton';
import type { AppRunner } from '../appRunner';

type ShareButtonProps = {
  runner: AppRunner;
  title: string;
  /** The app's id if the user may change who can open the app; null if only the link can be shared. */
  ownAppId: string | null;
};

export function ShareButton({ runner, title, ownAppId }: ShareButtonProps) {
  const { t } = useTranslation();
  const [isOpen, setOpen] = useState(false);
  const siteAddress = runner.state.use(({ shareUrl }) => shareUrl);
  const link = { title, url: siteAddress || runner.publicAddress };
  const work = ownAppId ? { kind: 'app' as const, id: ownAppId, title } : { kind: 'link' as const, link };
  return (
    <>
      <IconButton name="share-outline" label={t('appModeration.share')} onPress={() => setOpen(true)} />
      <ShareWorkSheet work={isOpen ? work : null} onClose={() => setOpen(false)} />
    </>
  );
}
