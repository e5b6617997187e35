/*
 * Shows the number of an app's current version as a small chip, which opens a list of the
 * versions. Choosing an older one doesn't restore it yet: it goes into `versionToRestore`, which
 * opens a confirmation, and only confirming calls `restore`. After the server has restored it, the
 * caller's `onRestored` is awaited before the chip can be used again.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { api } from '@/api/api';
import type { MyApp } from '@/api/endpoints/work/miniApps';
import { sendOrFind } from '@/api/request/lostAnswers';
import { dayAndClockLabel } from '@/i18n/dateLabels';
import { fillPlaceholders } from '@/i18n/fillPlaceholders';
import { useTranslation } from '@/i18n/translation';
import { keyboard } from '@/platform/screen/keyboard';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { type MenuItem, SheetMenu } from '@/ui/menu/SheetMenu';
import { useToast } from '@/ui/notices/useToast';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type AppVersion, appVersions } from './appVersions';
import { useOwnerCopy } from './ownerCopy';

type VersionChipProps = { app: MyApp; onRestored: () => Promise<unknown> };

export function VersionChip({ app, onRestored }: VersionChipProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const copy = useOwnerCopy();
  const toast = useToast();
  const [isOpen, setOpen] = useState(false);
  // Serves both as the choice and as the visibility of the confirmation: null means closed.
  const [versionToRestore, setVersionToRestore] = useState<AppVersion | null>(null);
  const [isRestoring, setRestoring] = useState(false);
  // Part of the query key below, so a changed `updated_at` fetches the list anew. Meanwhile the
  // previous list stays as placeholder data, and the chip doesn't vanish for lack of versions.
  const updatedAt = app.updated_at ?? '';
  const { data = [] } = useQuery({
    queryKey: ['app-revisions', app.id, updatedAt],
    queryFn: () => api.listAppRevisions(app.id),
    placeholderData: keepPreviousData,
  });
  const versions = appVersions(data, updatedAt);
  // Before the first answer `data` is empty; if no version is marked as current, the number falls
  // back to 1 and the chip stays hidden.
  const current = versions.find(({ isCurrent }) => isCurrent)?.number ?? 1;
  // With a single version there is nothing to go back to. This return has to stay below all hooks,
  // since React needs the same hooks on each render.
  if (current < 2) return null;

  async function restore({ id, number }: AppVersion) {
    // A version without an id can't be named to the server, so it is left alone.
    if (!id || isRestoring) return;
    setRestoring(true);
    try {
      // The second function tells whether the server's `updated_at` differs from the one held
      // here. By that, a restore whose answer got lost can still be recognised.
      await sendOrFind(
        () => api.restoreAppRevision(app.id, id),
        async () => (await api.getMyApp(app.id)).updated_at !== app.updated_at,
      );
      toast.success(fillPlaceholders(copy.restored, [number]));
      // Awaited, so that `isRestoring` keeps the chip and the menu items disabled until the caller
      // is done.
      await onRestored();
    } catch (failure) {
      toast.error(failure);
    } finally {
      setRestoring(false);
    }
  }

  const label = t('files.versionLabel', { version: current });
  const items = versions.map((version): MenuItem => {
    const { number, savedAt, note, isCurrent } = version;
    // For an older version the first part is false, and the filter below drops it along with empty
    // ones. A date and a note are joined as "date · note"; with no parts left, the subtitle is
    // undefined instead of an empty line.
    const parts = [isCurrent && t('files.currentVersion'), dayAndClockLabel(savedAt, i18n.language), note];
    return {
      label: t('files.versionLabel', { version: number }),
      subtitle: parts.filter(Boolean).join(' · ') || undefined,
      subtitleLines: 2,
      selected: isCurrent,
      disabled: isRestoring,
      // Pressing the current version does nothing more. For others, the confirmation waits for the
      // menu to close.
      onPress: () => isCurrent || afterSheetClose(() => setVersionToRestore(version)),
    };
  });
  // Chinese and Japanese use the full-width mark: "zh-Hant" matches by its beginning, "en" gets
  // the plain one.
  const questionMark = /^(zh|ja)/.test(i18n.language) ? '？' : '?';
  return (
    <>
      <Touchable
        accessibilityLabel={`${t('files.versions')}: ${label}`}
        disabled={isRestoring}
        hitSlop={8}
        onPress={() => {
          keyboard.dismiss();
          setOpen(true);
        }}
        style={styles.chip}
      >
        <Text style={[styles.label, { color: colors.textDim }]}>{isRestoring ? '…' : label}</Text>
        <Ionicons name="chevron-down" size={12} color={colors.textDim} />
      </Touchable>
      <SheetMenu visible={isOpen} title={t('files.versions')} items={items} onClose={() => setOpen(false)} />
      <ConfirmSheet
        visible={versionToRestore !== null}
        title={
          versionToRestore
            ? t('files.restoreVersion', { version: versionToRestore.number }) + questionMark
            : undefined
        }
        message={copy.restoreNote}
        confirmLabel={copy.restore}
        destructive={false}
        onClose={() => setVersionToRestore(null)}
        onConfirm={() => versionToRestore && void restore(versionToRestore)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  chip: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 4, minHeight: 32 },
  label: { fontSize: 14, lineHeight: 20 },
});
