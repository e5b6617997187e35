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
  /** The name of the chosen skill. */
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
  selectedIds,
  selectedCount,
  onAdd,
  onRemove,
  onLimit,
  onError,
  ...actions
}: AddToChatSheetProps) {
  const { t } = useTranslation();
  const copy = useCopy(ADD_SHEET_COPY);
  const { colors, scheme } = useTheme();
  const frame = useSheetFrame();
  const { isPickerOpen, openPicker } = useHiddenDuringPicker({ visible, onClose, onError });
  const [isTeaching, setTeaching] = useState(false);
  useEffect(() => {
    if (visible) setTeaching(false);
  }, [visible]);
  useBackCloses(visible && isTeaching, () => setTeaching(false));

  const renderPickerButton = (icon: IconName, label: string, action: PickerAction) => (
    <Touchable
      accessibilityLabel={label}
      onPress={() => void openPicker(action)}
      style={[
        styles.pickerButton,
        { backgroundColor: scheme === 'light' ? colors.surfaceAlt : colors.surfaceHi },
      ]}
    >
      <Ionicons name={icon} size={24} color={colors.text} />
      <Text numberOfLines={1} style={[styles.pickerLabel, { color: colors.text }]}>
        {label}
      </Text>
    </Touchable>
  );

  const cardProps = {
    visible: visible && !isPickerOpen,
    onClose,
    frame,
    style: [styles.card, scheme === 'light' && { backgroundColor: colors.bg }],
  };
  if (onTeach && isTeaching) {
    return (
      <DialogCard {...cardProps}>
        <View style={styles.teachHeader}>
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
    <DialogCard {...cardProps}>
      <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
        {copy.title}
      </Text>
      <ScrollView
        overScrollMode="never"
        keyboardShouldPersistTaps="handled"
        style={styles.scroller}
        contentContainerStyle={styles.content}
      >
        <View style={styles.pickerRow}>
          {renderPickerButton('camera-outline', copy.camera, onCamera)}
          {renderPickerButton('image-outline', copy.photos, onAllPhotos)}
          {renderPickerButton('document-outline', copy.files, onFiles)}
        </View>
        <ComposerMediaGrid
          {...{ selectedIds, selectedCount, maxSelected, includeVideos, onAdd, onRemove, onLimit, onError }}
        />
        <View>
          <ActionRows {...actions} onClose={onClose} />
          {onTeach && (
            <ActionRow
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

type ActionRowsProps = Pick<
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

function ActionRows({
  onClose,
  onVoiceCall,
  onVideoCall,
  onSkills,
  skillLabel,
  onConnectors,
  connectorsCount = 0,
  onGift,
}: ActionRowsProps) {
  const { call, video, skills, connectors } = useCopy(ADD_SHEET_COPY);
  const rows: (Omit<ActionRowProps, 'onPress'> & { onPress?: () => void })[] = [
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
  const availableRows = rows.flatMap(({ onPress, ...row }) => (onPress ? [{ ...row, onPress }] : []));
  if (!availableRows.length) return null;
  return (
    <View>
      {availableRows.map(({ onPress, ...row }) => (
        <ActionRow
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

type ActionRowProps = { icon: IconName; label: string; hint?: string; value?: string; onPress: () => void };

function ActionRow({ icon, label, hint, value, onPress }: ActionRowProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      onPress={onPress}
      style={({ pressed }) => [styles.action, pressed && { backgroundColor: colors.surfaceAlt }]}
    >
      <Ionicons name={icon} size={22} color={colors.text} />
      <View style={styles.actionTexts}>
        <Text numberOfLines={1} style={[styles.actionLabel, { color: colors.text }]}>
          {label}
        </Text>
        {!!hint && (
          <Text numberOfLines={2} style={[styles.actionHint, { color: colors.textDim }]}>
            {hint}
          </Text>
        )}
      </View>
      {!!value && (
        <Text numberOfLines={1} style={[styles.actionValue, { color: colors.textDim }]}>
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
  teachHeader: {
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
  pickerRow: { flexDirection: 'row', gap: space.sm, paddingHorizontal: space.lg },
  pickerButton: {
    flex: 1,
    minWidth: 0,
    minHeight: 84,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 6,
    borderRadius: radius.lg,
  },
  pickerLabel: { fontSize: 14, lineHeight: 18, fontWeight: '500' },
  action: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: space.lg,
    outlineOffset: -2,
  },
  actionTexts: { flex: 1, minWidth: 0, paddingVertical: 9 },
  actionLabel: { fontSize: 16, lineHeight: 22 },
  actionHint: { fontSize: 14, lineHeight: 20 },
  actionValue: { maxWidth: '36%', fontSize: 14 },
  done: { width: 'auto', minHeight: 48, marginHorizontal: space.lg, marginBottom: space.md },
});
