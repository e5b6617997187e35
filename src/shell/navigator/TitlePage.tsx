/*
 * Gives a simple page its frame: a translated title in the header above the children, with the
 * back button shown unless the page asks for the drawer button.
 */
import type { ReactNode } from 'react';
import { type TextKey, useTranslation } from '@/i18n/translation';
import { DrawerButton } from '@/ui/header/DrawerButton';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { ListPage } from '@/ui/pages/ListPage';

type TitlePageProps = { title: TextKey; hasDrawerButton?: boolean; children?: ReactNode };

export function TitlePage({ title, hasDrawerButton = false, children }: TitlePageProps) {
  const { t } = useTranslation();
  return (
    <ListPage plain>
      <ScreenHeader title={t(title)} showBack={!hasDrawerButton} left={<DrawerButton />} />
      {children}
    </ListPage>
  );
}
