/*
 * Shows the setting that deletes stored files after a chosen period, and lets the user change it.
 * A choice in the menu goes to `choose` of `useAutoCleanup`. While that leaves a pending choice, a
 * box tells what would be deleted and asks for confirmation, and `save` or `cancel` ends it.
 * Without a pending choice, a note about the saved setting takes the place of the box.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatBytes } from '@/files/fileSize';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { inertWhile } from '@/ui/layout/inertWhile';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SettingsGroup, SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { cleanupNote, countsText, DEFAULT_PERIODS, periodLabel } from './cleanupTexts';
import { useAutoCleanup } from './useAutoCleanup';

export function AutoCleanup({ ownerId }: { ownerId: string }) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const [isMenuOpen, setMenuOpen] = useState(false);
  const { setting, pending, saving, failed, choose, save, cancel } = useAutoCleanup(ownerId);
  const { data } = setting;
  // Just a failed first load replaces the setting. If a later request fails, the loaded setting
  // remains usable.
  if (!data && hasLoadFailed(setting))
    return (
      <SettingsGroup padded>
        <Text style={font.bodyStrong}>{t('settings.autoCleanup')}</Text>
        <QueryFeedback query={setting} />
      </SettingsGroup>
    );

  // The pending choice is shown in the row and marked in the menu before it is saved, and the
  // saved period returns after a cancel. The 0 at the end covers the time before loading.
  const shownDays = pending?.days ?? data?.days ?? 0;
  const preview = pending?.preview;
  const items = countsText(preview, t);
  // Three states: no preview yet, a preview with something to delete, and one with nothing.
  // `items` is the text of the counts, and an empty one means nothing to delete. The confirm
  // button follows the same states: it is disabled until the preview is there, and its label
  // depends on `items`.
  const outcome = !preview
    ? t('settings.autoCleanupChecking')
    : items
      ? t('settings.autoCleanupWillDelete', { items, size: formatBytes(preview.bytes) })
      : t('settings.autoCleanupNothing');
  // While saving, the row is disabled, and shows that it is busy only if no box is open, as the
  // box has a button that shows it. The content is also inert until the data is there, so nobody
  // can press what they can't see.
  return (
    // Invisible while loading, so that the rows below don't move.
    <View {...inertWhile(!data)} style={!data && styles.unseen}>
      <SettingsGroup>
        <SettingsRow
          last
          label={t('settings.autoCleanup')}
          value={periodLabel(shownDays, t)}
          disabled={saving}
          busy={saving && !pending}
          onPress={() => setMenuOpen(true)}
        />
      </SettingsGroup>
      {pending ? (
        <View style={[styles.box, { borderColor: colors.border }]}>
          <Text accessibilityLiveRegion="polite" style={[styles.text, { color: colors.text }]}>
            {outcome}
          </Text>
          <Text style={[styles.text, { color: colors.textDim }]}>{t('settings.autoCleanupKeeps')}</Text>
          <View style={styles.buttons}>
            <AccountButton
              compact
              label={t(items ? 'settings.autoCleanupConfirm' : 'settings.autoCleanupTurnOn')}
              disabled={!preview}
              loading={saving}
              onPress={() => void save(pending.days)}
            />
            <AccountButton compact secondary label={t('common.cancel')} disabled={saving} onPress={cancel} />
          </View>
        </View>
      ) : (
        <SettingsNote>{cleanupNote(data ?? {}, t)}</SettingsNote>
      )}
      {failed && <ErrorLine text={t('common.saveFailed')} />}
      <SheetMenu
        visible={isMenuOpen}
        title={t('settings.autoCleanup')}
        onClose={() => setMenuOpen(false)}
        items={[0, ...(data?.choices ?? DEFAULT_PERIODS)].map((days) => ({
          label: periodLabel(days, t),
          selected: days === shownDays,
          // The choice isn't saved here directly: `choose` decides whether it first becomes
          // pending.
          onPress: () => void choose(days),
        }))}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  unseen: { opacity: 0 },
  box: { gap: 10, marginTop: 8, padding: 16, borderRadius: 16, borderWidth: StyleSheet.hairlineWidth },
  text: { fontSize: 14, lineHeight: 20 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
