/*
 * Lets the owner choose which version of a file or app the share shows: the latest or a pinned
 * one. The row displays the current choice and opens a menu. A menu entry calls showVersion, which
 * saves the pin, and the changed record then updates both row and menu.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { type MenuItem, SheetMenu } from '@/ui/menu/SheetMenu';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PanelGroup } from '../parts/PanelGroup';
import { fmtShare } from '../texts/shareTexts';
import { usePanelTexts } from '../texts/usePanelTexts';
import { showVersion } from './choices';
import { listedVersions, type ShareVersion, visibilityOf } from './shareRecords';
import { isBusy } from './shareSelectors';
import type { ShareSheet } from './shareSheet';

export function VersionRow({ sheet }: { sheet: ShareSheet }) {
  const texts = usePanelTexts();
  const { colors } = useTheme();
  const record = sheet.state.use((state) => state.record);
  const busy = sheet.state.use(isBusy);
  const [isOpen, setOpen] = useState(false);
  const versions = record?.versions ?? [];
  // There is something to choose only for a shared file or app with at least two versions. This
  // return has to stay below the hooks, which must run in the same order on every render.
  if (!record || sheet.subject.kind === 'chat' || visibilityOf(record) === 'private' || versions.length < 2)
    return null;

  // Undefined if nothing is pinned, and the row then reads latest.
  const pinned = versions.find(({ id }) => id === record.pinned_version);
  const nameOf = ({ index }: ShareVersion) => fmtShare(texts.versionN, { n: index });
  // The latest entry comes first and saves null as the pin. Versions are marked by object
  // identity, so listedVersions must return the same objects that record.versions holds; copies
  // would leave the pinned one unmarked.
  const items: MenuItem[] = [
    {
      label: texts.latest,
      icon: 'flash-outline',
      selected: !record.pinned_version,
      onPress: () => showVersion(sheet, null),
    },
    ...listedVersions(record).map((version) => ({
      label: nameOf(version),
      subtitle: version.note ?? undefined,
      icon: 'time-outline' as const,
      selected: version === pinned,
      onPress: () => showVersion(sheet, version.id),
    })),
  ];
  return (
    <>
      <PanelGroup>
        <Touchable
          accessibilityState={{ disabled: busy }}
          disabled={busy}
          onPress={() => setOpen(true)}
          style={[styles.row, busy && styles.off]}
        >
          <Text style={[styles.label, { color: colors.text }]}>{texts.version}</Text>
          <Text numberOfLines={1} style={[styles.value, { color: colors.textDim }]}>
            {pinned ? nameOf(pinned) : texts.latest}
          </Text>
          <Ionicons name="chevron-forward" size={17} color={colors.textDim} />
        </Touchable>
      </PanelGroup>
      <SheetMenu visible={isOpen} title={texts.version} items={items} onClose={() => setOpen(false)} />
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    outlineOffset: -2,
  },
  off: { opacity: 0.45 },
  label: { flex: 1, fontSize: 16, lineHeight: 22 },
  value: { flexShrink: 1, fontSize: 14, lineHeight: 20 },
});
