/*
 * Lets somebody report a shared app, or block it or its creator, from a menu behind a header
 * button. A single `sheet` state says which of the menu, the report and the confirmation is open,
 * so two of them are never visible together. The menu leads to one of the others, and blocking
 * needs a confirmation before the server is asked. Only a successful block reaches `onBlocked`.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import ReportSheet from '@/community/ReportSheet';
import { useTranslation } from '@/i18n/translation';
import { IconButton } from '@/ui/header/IconButton';
import { anchorFromEvent, type MenuAnchor } from '@/ui/menu/menuPlacement';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { useToast } from '@/ui/notices/useToast';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

type ViewerToolsProps = { address: string; title: string; disabled: boolean; onBlocked: () => void };

/**
 * Both block values show the same `ConfirmSheet`, with other texts and another scope.
 */
type Sheet = 'menu' | 'report' | 'blockApp' | 'blockCreator';

/** Menu for people who use somebody else's app: report it, or block it or its creator. */
export function ViewerTools({ address, title, disabled, onBlocked }: ViewerToolsProps) {
  const { t } = useTranslation();
  const toast = useToast();
  const client = useQueryClient();
  const [sheet, setSheet] = useState<Sheet | null>(null);
  // Stays set when the menu closes, and is replaced at the next press.
  const [anchor, setAnchor] = useState<MenuAnchor | null>(null);
  const close = () => setSheet(null);
  // Called while rendering, it returns the press handler. `sheet` is set only inside
  // `afterSheetClose`, because the menu and its successor share that state: set too early, the new
  // name could be overwritten when the menu closes.
  const openAfterMenu = (name: Sheet) => () => afterSheetClose(() => setSheet(name));
  // Fixed for each render, so the confirm handler keeps its scope even if closing sets `sheet` to
  // null first.
  const blocksCreator = sheet === 'blockCreator';

  // Handles its own failure and so doesn't reject for a failed request, which lets the caller drop
  // the promise with `void`.
  const block = async (scope: 'app' | 'creator') => {
    try {
      await api.blockSharedApp(address, scope);
    } catch {
      toast.show(t('appModeration.failed'), 'error');
      // Without this return, a failed block would still refresh the saved apps and call
      // `onBlocked`.
      return;
    }
    // Blocking an app also removes it from the user's saved apps.
    client.invalidateQueries({ queryKey: ['app-saves'] }).catch(() => {});
    // Doesn't wait for the refresh of the saved apps, whose failure is ignored: the block itself
    // has already succeeded.
    onBlocked();
  };
  return (
    <>
      <IconButton
        name="ellipsis-horizontal"
        label={t('appModeration.more')}
        disabled={disabled}
        onPress={(event) => {
          // Taken from the press itself, so the menu opens at the button's present place.
          setAnchor(anchorFromEvent(event));
          setSheet('menu');
        }}
      />
      <SheetMenu
        visible={sheet === 'menu'}
        anchor={anchor}
        align="end"
        onClose={close}
        items={[
          { label: t('appModeration.report'), icon: 'flag-outline', onPress: openAfterMenu('report') },
          {
            label: t('appModeration.blockApp'),
            icon: 'ban-outline',
            destructive: true,
            onPress: openAfterMenu('blockApp'),
          },
          {
            label: t('appModeration.blockCreator'),
            icon: 'person-remove-outline',
            destructive: true,
            onPress: openAfterMenu('blockCreator'),
          },
        ]}
      />
      <ReportSheet
        visible={sheet === 'report'}
        about={address}
        onClose={close}
        onSubmit={(report) => api.reportSharedApp(address, report)}
      />
      <ConfirmSheet
        visible={sheet === 'blockApp' || blocksCreator}
        title={t(blocksCreator ? 'appModeration.blockCreatorConfirm' : 'appModeration.blockAppConfirm')}
        message={blocksCreator ? undefined : title}
        messageLines={2}
        confirmLabel={t(blocksCreator ? 'appModeration.blockCreator' : 'appModeration.blockApp')}
        onClose={close}
        onConfirm={() => void block(blocksCreator ? 'creator' : 'app')}
      />
    </>
  );
}
