import { useState } from 'react';
import { StyleSheet } from 'react-native';
import type { LibraryRevision } from '@/api/endpoints/work/library';
import { dayAndClockLabel } from '@/i18n/dateLabels';
import { useTranslation } from '@/i18n/translation';
import { cutText } from '@/lib/cutText';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { type MenuItem, SheetMenu } from '@/ui/menu/SheetMenu';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { FileVersions } from './useFileVersions';

const MAX_NOTE_LENGTH = 40;

export function VersionButton({ versions }: { versions: FileVersions }) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const [isOpen, setIsOpen] = useState(false);
  const { items, displayedVersion, newestVersion, failed, restoring, restore, reload, choose } = versions;

  if (failed && !isOpen) {
    return (
      <Touchable
        hitSlop={12}
        accessibilityLabel={`${t('files.versionFailed')}. ${t('common.retry')}`}
        onPress={reload}
      >
        <Ionicons name="reload-outline" size={18} color={colors.textDim} />
      </Touchable>
    );
  }
  if (items.length < 2) return null;

  const isOld = displayedVersion !== newestVersion;
  const label = [t('files.versionLabel', { version: displayedVersion }), isOld && t('files.olderVersion')]
    .filter(Boolean)
    .join(' · ');
  const subtitle = ({ version, created_at, note }: LibraryRevision) =>
    [
      version === newestVersion && t('files.currentVersion'),
      dayAndClockLabel(created_at, i18n.language),
      cutText(note?.trim() ?? '', MAX_NOTE_LENGTH),
    ]
      .filter(Boolean)
      .join(' · ');
  const choices: MenuItem[] = items.map((item) => ({
    label: t('files.versionLabel', { version: item.version }),
    subtitle: subtitle(item) || undefined,
    selected: item.version === displayedVersion,
    disabled: restoring,
    onPress: () => item.version !== displayedVersion && choose(item.version),
  }));
  if (restore) {
    choices.push({
      label: t('files.restoreVersion', { version: displayedVersion }),
      icon: 'arrow-undo-outline',
      disabled: restoring,
      onPress: () => void restore(),
    });
  }
  const color = isOld ? colors.text : colors.textDim;
  return (
    <>
      <Touchable
        hitSlop={8}
        accessibilityLabel={`${t('files.versions')}: ${label}`}
        onPress={() => {
          setIsOpen(true);
          reload();
        }}
        style={styles.button}
      >
        <Text numberOfLines={1} style={[styles.label, { color }]}>
          {restoring ? '…' : label}
        </Text>
        <Ionicons name="chevron-down" size={12} color={color} />
      </Touchable>
      <SheetMenu
        visible={isOpen}
        title={t('files.versions')}
        items={choices}
        onClose={() => setIsOpen(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  button: { flexDirection: 'row', alignItems: 'center', gap: 3 },
  label: { flexShrink: 1, fontSize: 12, lineHeight: 16 },
});
