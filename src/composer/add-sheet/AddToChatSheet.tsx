import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { TeachGoalForm } from '@/cloud-browser/teaching/TeachGoalForm';
import { fillPlaceholders } from '@/i18n/fillPlaceholders';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { useBackCloses } from '@/platform/screen/layers';
import { AccountButton } from '@/ui/controls/AccountButton';
import { Touchable } from '@/ui/controls/Touchable';
import { IconButton } from '@/ui/header/IconButton';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { useSheetFrame } from '@/ui/layout/sheetFrame';
import { DialogCard } from '@/ui/sheets/DialogCard';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ADD_SHEET_COPY } from './addSheetCopy';
import { ComposerMediaGrid } from './ComposerMediaGrid';
import type { LibraryChoice } from './LibraryTiles';
import { type PickerAction, useHiddenDuringPicker } from './useHiddenDuringPicker';

type AddToChatSheetProps = Omit<LibraryChoice, 'maxSelected'> & {
  visible: boolean;
  onClose: () => void;
  maxSelected?: number;
  includeVideos?: boolean;
  /**
   * `onCamera`, `onAllPhotos` and `onFiles` return false if the user chose nothing: the sheet then appears
   * again.
   */
  onCamera: PickerAction;
  onAllPhotos: PickerAction;
  onFiles: PickerAction;
  onVoiceCall?: () => void;
  onVideoCall?: () => void;
  onSkills?: () => void;
  skillLabel?: string | null;
  onConnectors?: () => void;
  connectorsCount?: number;
  onGift?: { label: string; onPress: () => void };
  /**
   * Starts recording what the user demonstrates. The sheet asks for the goal first, and closes once the
   * recording has started.
   */
  onTeach?: (goal: string) => Promise<void>;
};

export function AddToChatSheet({
  visible,
  onClose,
  maxSelected = 8,
  includeVideos = true,
  onCamera,
  onAllPhotos,
  onFiles,
  onTeach,
  ...rest
}: AddToChatSheetProps) {
  const { t } = useTranslation();
  const copy = useCopy(ADD_SHEET_COPY);
  const { colors, scheme } = useTheme();
  const frame = useSheetFrame();
  const { away, goAway } = useHiddenDuringPicker({ visible, onClose, onError: rest.onError });
  const [isTeaching, setTeaching] = useState(false);
  useEffect(() => {
    if (visible) setTeaching(false);
  }, [visible]);
  useBackCloses(visible && isTeaching, () => setTeaching(false));
  const { selectedIds, selectedCount, onAdd, onRemove, onLimit, onError } = rest;

  const big = (icon: IconName, label: string, action: PickerAction) => (
    <Touchable
      accessibilityLabel={label}
      onPress={() => void goAway(action)}
      style={[styles.big, { backgroundColor: scheme === 'light' ? colors.surfaceAlt : colors.surfaceHi }]}
    >
      <Ionicons name={icon} size={24} color={colors.text} />
      <Text numberOfLines={1} style={[styles.bigLabel, { color: colors.text }]}>
        {label}
      </Text>
    </Touchable>
  );

  const card = {
    visible: visible && !away,
    onClose,
    frame,
    style: [styles.card, scheme === 'light' && { backgroundColor: colors.bg }],
  };
  if (onTeach && isTeaching) {
    return (
      <DialogCard {...card}>
        <View style={styles.teachHead}>
          <IconButton name="chevron-back" label={t('common.back')} onPress={() => setTeaching(false)} />
          <Text accessibilityRole="header" style={[styles.teachTitle, { color: colors.text }]}>
            {t('teachTask.title')}
          </Text>
        </View>
        <View style={styles.teachForm}>
          <TeachGoalForm onStart={(goal) => onTeach(goal).then(onClose)} />
        </View>
      </DialogCard>
    );
  }
  return (
    <DialogCard {...card}>
      <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
        {copy.title}
      </Text>
      <ScrollView
        overScrollMode="never"
        keyboardShouldPersistTaps="handled"
        style={styles.scroller}
        contentContainerStyle={styles.content}
      >
        <View style={styles.bigRow}>
          {big('camera-outline', copy.camera, onCamera)}
          {big('image-outline', copy.photos, onAllPhotos)}
          {big('document-outline', copy.files, onFiles)}
        </View>
        <ComposerMediaGrid
          {...{ selectedIds, selectedCount, maxSelected, includeVideos, onAdd, onRemove, onLimit, onError }}
        />
        <View>
          <OtherWays {...rest} onClose={onClose} />
          {onTeach && (
            <WayRow
              icon="hand-left-outline"
              label={t('teachTask.title')}
              hint={copy.teachHint}
              onPress={() => setTeaching(true)}
            />
          )}
        </View>
      </ScrollView>
      {selectedCount > 0 && (
        <AccountButton
          label={fillPlaceholders(copy.done, [selectedCount])}
          onPress={onClose}
          style={styles.done}
        />
      )}
    </DialogCard>
  );
}

type OtherWaysProps = Pick<
  AddToChatSheetProps,
  | 'onClose'
  | 'onVoiceCall'
  | 'onVideoCall'
  | 'onSkills'
  | 'skillLabel'
  | 'onConnectors'
  | 'connectorsCount'
  | 'onGift'
>;

function OtherWays({
  onClose,
  onVoiceCall,
  onVideoCall,
  onSkills,
  skillLabel,
  onConnectors,
  connectorsCount = 0,
  onGift,
}: OtherWaysProps) {
  const { call, video, skills, connectors } = useCopy(ADD_SHEET_COPY);
  const rows: (Omit<WayRowProps, 'onPress'> & { onPress?: () => void })[] = [
    { icon: 'call-outline', ...call, onPress: onVoiceCall },
    { icon: 'videocam-outline', ...video, onPress: onVideoCall },
    { icon: 'flash-outline', ...skills, value: skillLabel ?? '', onPress: onSkills },
    {
      icon: 'extension-puzzle-outline',
      ...connectors,
      value: connectorsCount > 0 ? String(connectorsCount) : '',
      onPress: onConnectors,
    },
    { icon: 'gift-outline', label: onGift?.label ?? '', onPress: onGift?.onPress },
  ];
  const offered = rows.flatMap(({ onPress, ...row }) => (onPress ? [{ ...row, onPress }] : []));
  if (!offered.length) return null;
  return (
    <View>
      {offered.map(({ onPress, ...row }) => (
        <WayRow
          key={row.icon}
          {...row}
          onPress={() => {
            onClose();
            onPress();
          }}
        />
      ))}
    </View>
  );
}

type WayRowProps = { icon: IconName; label: string; hint?: string; value?: string; onPress: () => void };

function WayRow({ icon, label, hint, value, onPress }: WayRowProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      onPress={onPress}
      style={({ pressed }) => [styles.way, pressed && { backgroundColor: colors.surfaceAlt }]}
    >
      <Ionicons name={icon} size={22} color={colors.text} />
      <View style={styles.wayTexts}>
        <Text numberOfLines={1} style={[styles.wayLabel, { color: colors.text }]}>
          {label}
        </Text>
        {!!hint && (
          <Text numberOfLines={2} style={[styles.wayHint, { color: colors.textDim }]}>
            {hint}
          </Text>
        )}
      </View>
      {!!value && (
        <Text numberOfLines={1} style={[styles.wayValue, { color: colors.textDim }]}>
          {value}
        </Text>
      )}
      <Ionicons name="chevron-forward" size={16} color={colors.textDim} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  // No padding at the sides, so that the row of photos reaches the edges of the sheet.
  card: { paddingTop: 18, paddingHorizontal: 0, paddingBottom: 0, overflow: 'hidden' },
  title: { paddingBottom: 14, fontSize: 17, lineHeight: 23, fontWeight: '600', textAlign: 'center' },
  teachHead: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingHorizontal: space.lg,
    paddingBottom: space.md,
  },
  teachTitle: { fontSize: 17, lineHeight: 23, fontWeight: '600' },
  teachForm: { paddingHorizontal: space.lg, paddingBottom: space.lg },
  scroller: { flexGrow: 0, flexShrink: 1 },
  content: { gap: space.md, paddingBottom: space.md },
  bigRow: { flexDirection: 'row', gap: space.sm, paddingHorizontal: space.lg },
  big: {
    flex: 1,
    minWidth: 0,
    minHeight: 84,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 6,
    borderRadius: radius.lg,
  },
  bigLabel: { fontSize: 14, lineHeight: 18, fontWeight: '500' },
  way: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: space.lg,
    outlineOffset: -2,
  },
  wayTexts: { flex: 1, minWidth: 0, paddingVertical: 9 },
  wayLabel: { fontSize: 16, lineHeight: 22 },
  wayHint: { fontSize: 14, lineHeight: 20 },
  wayValue: { maxWidth: '36%', fontSize: 14 },
  done: { width: 'auto', minHeight: 48, marginHorizontal: space.lg, marginBottom: space.md },
});
