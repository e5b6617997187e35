/*
 * Shows a dialog with a scrolling list of places and a fixed block of actions below it. Each row
 * carries its own press handlers, so the sheet never changes a selection itself; it arranges rows,
 * group headings, separators, the spinner and the retry button. The offline places sit at the end
 * behind a fold. Unfolding works through a ref: the fold sets it, the list grows, and the size
 * handler then scrolls down once.
 */
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useSheetFrame } from '@/ui/layout/sheetFrame';
import { DialogCard } from '@/ui/sheets/DialogCard';
import { DialogTitle } from '@/ui/sheets/DialogTexts';
import { useCardList } from '@/ui/sheets/useCardList';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PICKER_ROW_HEIGHT, PickerRow } from './PickerRow';
import type { PickerAction, PickerPlace } from './pickerTypes';

type ComputerPickerSheetProps = {
  visible: boolean;
  title: string;
  /**
   * Drawn in the given order. Places of one group must be neighbours, otherwise its heading
   * appears again.
   */
  places: readonly PickerPlace[];
  /**
   * These stay outside the scroll view, so they remain reachable however long the list is.
   */
  actions: readonly PickerAction[];
  note?: string;
  /**
   * Adds a spinner after the rows already there and hides the retry button meanwhile.
   */
  loading: boolean;
  onRetry?: () => void;
  onClose: () => void;
  /** Rows have checkboxes instead of one choice. */
  multiple?: boolean;
  /** Offline computers, folded under a label. */
  offline?: { readonly label: string; readonly places: readonly PickerPlace[] };
};

export function ComputerPickerSheet(props: ComputerPickerSheetProps) {
  const {
    visible,
    title,
    places,
    actions,
    note,
    loading,
    onRetry,
    onClose,
    multiple = false,
    offline,
  } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const frame = useSheetFrame(420);
  // With single choice, the first selected place is the row that `useCardList` is told about. With
  // checkboxes several rows can be ticked, so none is singled out.
  const selected = multiple ? '' : (places.find((place) => place.selected)?.key ?? '');
  // What remains in `list` is spread onto the scroll view, including its ref and its own handler
  // for size changes.
  const { rowLayout, maxHeight, ...list } = useCardList(visible, PICKER_ROW_HEIGHT, selected);
  // Unfolded computers are below the visible rows. They can be scrolled to once the list has grown.
  const isUnfolding = useRef(false);
  // Replaces the handler from `list`, because it comes after the spread, and so has to call that
  // one itself. Clearing the flag afterwards limits the scrolling to the first size change after
  // unfolding; a later one, such as the spinner vanishing, leaves the position alone.
  const handleContentSize = (width: number, height: number) => {
    list.onContentSizeChange(width, height);
    if (isUnfolding.current) list.ref.current?.scrollToEnd();
    isUnfolding.current = false;
  };
  // The line starts where the label does. In a plain row that is 14 of padding + 20 for the glyph
  // + 10 of gap = 44; with checkboxes it starts after the tick column of 48.
  const line = (
    <View style={[styles.line, !multiple && styles.plainLine, { backgroundColor: colors.border }]} />
  );
  return (
    <DialogCard visible={visible} onClose={onClose} frame={frame} style={styles.card}>
      <View style={styles.head}>
        <DialogTitle lines={2} tight>
          {title}
        </DialogTitle>
      </View>
      {!!note && (
        <Text accessibilityRole="alert" style={[styles.note, { color: colors.textDim }]}>
          {note}
        </Text>
      )}
      <ScrollView
        {...list}
        onContentSizeChange={handleContentSize}
        style={[styles.list, { maxHeight, backgroundColor: colors.bg }]}
        overScrollMode="never"
      >
        {places.map((place, index) => {
          // A heading opens each run of equal groups: for groups A, A, B it stands above the first
          // and third rows. The first row is compared with undefined, so it gets a heading exactly
          // when it has a group. A row without a heading gets a line above it instead, except the
          // first.
          const heading = place.group !== places[index - 1]?.group && place.group;
          return (
            <View key={place.key} onLayout={rowLayout(place.key)}>
              {heading && (
                <Text
                  accessibilityRole="header"
                  aria-level={2}
                  style={[styles.group, { color: colors.textDim }]}
                >
                  {heading}
                </Text>
              )}
              {index > 0 && !heading && line}
              <PickerRow place={place} multiple={multiple} />
            </View>
          );
        })}
        {offline && visible && (
          <OfflinePlaces
            {...offline}
            multiple={multiple}
            onUnfold={() => {
              // A ref is enough, since nothing drawn depends on it and the size handler reads it
              // later.
              isUnfolding.current = true;
            }}
          />
        )}
        {loading && <Spinner style={styles.loading} />}
        {onRetry && !loading && (
          <View style={styles.retry}>
            <PillButton label={t('common.retry')} onPress={onRetry} />
          </View>
        )}
      </ScrollView>
      <View style={[styles.actions, { backgroundColor: colors.bg }]}>
        {actions.map(({ key, icon, label, disabled, onPress }) => (
          <Touchable
            key={key}
            accessibilityLabel={label}
            accessibilityState={{ disabled }}
            disabled={disabled}
            onPress={onPress}
            style={({ pressed }) => [
              styles.action,
              pressed && { backgroundColor: colors.surfaceAlt },
              disabled && styles.disabled,
            ]}
          >
            <Ionicons name={icon} size={20} color={colors.text} />
            <Text numberOfLines={1} style={[styles.label, styles.grow, { color: colors.text }]}>
              {label}
            </Text>
            <Ionicons name="chevron-forward" size={16} color={colors.textDim} />
          </Touchable>
        ))}
      </View>
    </DialogCard>
  );
}

type OfflinePlacesProps = {
  label: string;
  places: readonly PickerPlace[];
  multiple: boolean;
  /**
   * Called on unfolding but not on folding, and before the list grows.
   */
  onUnfold: () => void;
};

/**
 * Mounted only while the sheet is visible, so its state is lost on closing and the fold is closed
 * at the next opening. Its rows can't be ticked and don't report their layout to the list.
 */
function OfflinePlaces({ label, places, multiple, onUnfold }: OfflinePlacesProps) {
  const { colors } = useTheme();
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <View style={[styles.line, { backgroundColor: colors.border }]} />
      <Touchable
        accessibilityLabel={label}
        accessibilityState={{ expanded: isOpen }}
        onPress={() => {
          // `isOpen` is still the old value here. The parent has to know about the unfolding
          // before the new rows change the content size.
          if (!isOpen) onUnfold();
          setOpen(!isOpen);
        }}
        style={({ pressed }) => [styles.fold, pressed && { backgroundColor: colors.surfaceAlt }]}
      >
        <View style={styles.foldMark}>
          <Ionicons name={isOpen ? 'chevron-down' : 'chevron-forward'} size={16} color={colors.textDim} />
        </View>
        <Text style={[styles.label, { color: colors.textDim }]}>{label}</Text>
      </Touchable>
      {isOpen &&
        places.map((place) => <PickerRow key={place.key} place={place} multiple={multiple} isUnselectable />)}
    </>
  );
}

/**
 * The fold's mark is 48 wide like the tick column of the rows, so the arrow stands in line with
 * the checkboxes. The list may shrink but not grow, which keeps the actions directly below a short
 * list.
 */
const styles = StyleSheet.create({
  card: { paddingTop: 18, paddingHorizontal: 10, paddingBottom: 10 },
  head: { paddingHorizontal: 12, paddingBottom: 6 },
  note: { paddingHorizontal: 12, paddingBottom: 10, fontSize: 13, lineHeight: 18, textAlign: 'center' },
  list: { flexGrow: 0, flexShrink: 1, borderRadius: radius.md, outlineStyle: 'solid', outlineWidth: 0 },
  line: { height: StyleSheet.hairlineWidth, marginLeft: 48 },
  plainLine: { marginLeft: 44 },
  group: { paddingHorizontal: 16, paddingTop: 14, paddingBottom: 4, fontSize: 13, lineHeight: 18 },
  loading: { paddingVertical: 14 },
  retry: { minHeight: PICKER_ROW_HEIGHT, alignItems: 'center', justifyContent: 'center' },
  actions: { marginTop: 8, borderRadius: radius.md, overflow: 'hidden' },
  action: {
    minHeight: PICKER_ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    outlineOffset: -2,
  },
  disabled: { opacity: 0.45 },
  label: { fontSize: 16, lineHeight: 22 },
  grow: { flex: 1 },
  fold: {
    minHeight: PICKER_ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    outlineOffset: -2,
  },
  foldMark: { width: 48, alignItems: 'center' },
});
