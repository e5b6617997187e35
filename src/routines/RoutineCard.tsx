import { memo, useEffect } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { AppSwitch } from '@/ui/controls/AppSwitch';
import { keepTouch } from '@/ui/controls/keepTouch';
import { PillButton } from '@/ui/controls/PillButton';
import { MenuRow } from '@/ui/menu/MenuRow';
import { SelectTick } from '@/ui/selection/SelectionActions';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { pageCard } from '@/ui/theme/themeStyles';
import { routineToneColor } from './routineColors';
import { useLiveRoutine } from './routineQueries';
import type { Routine } from './routineRecords';
import { routineCardLine } from './texts/statusLines';
import { useRoutineToggle } from './useRoutineToggle';

/**
 * Matches the spaces between the last words of a line, which become no-break spaces to keep a date on one
 * line.
 */
const SPACES_IN_LAST_WORDS = /(?<!·) (?=\S+(?: \S+)?$)/g;

type RoutineCardProps = {
  task: Routine;
  onPress?: (task: Routine) => void;
  onLongPress?: (task: Routine) => void;
  selecting?: boolean;
  selected?: boolean;
  action?: { label: string; onPress: () => void };
  style?: StyleProp<ViewStyle>;
};

export const RoutineCard = memo(function RoutineCard({
  task,
  onPress,
  onLongPress,
  selecting = false,
  selected = false,
  action,
  style,
}: RoutineCardProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const routine = useLiveRoutine(task);
  const { toggle, statusOf, forgetChoice } = useRoutineToggle();
  const { id, status } = routine;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new status from the server replaces the user's choice
  useEffect(() => forgetChoice(id), [id, status, forgetChoice]);

  const currentStatus = statusOf(routine);
  const statusLine = routineCardLine({ ...routine, status: currentStatus }, t, i18n.language);
  const press = onPress && (() => onPress(routine));
  const longPress = onLongPress && (() => onLongPress(routine));
  return (
    <View style={[styles.card, pageCard(colors), style]}>
      <View style={styles.main}>
        <MenuRow
          {...(selecting && {
            accessibilityRole: 'checkbox' as const,
            accessibilityState: { checked: selected },
            onLongPress: longPress,
          })}
          disabled={!press && !longPress}
          onPress={press}
          onMenu={selecting ? undefined : longPress}
          style={styles.press}
        >
          {selecting && <SelectTick checked={selected} />}
          <View style={styles.texts}>
            <Text numberOfLines={1} style={[styles.title, { color: colors.text }]}>
              {routine.title}
            </Text>
            <Text
              numberOfLines={2}
              style={[styles.line, { color: routineToneColor(statusLine.tone, colors) }]}
            >
              {statusLine.text.replace(SPACES_IN_LAST_WORDS, '\u00a0')}
            </Text>
            {routine.skip_confirmations && (
              <Text style={[styles.line, { color: colors.textDim }]}>
                {t('routines.skipConfirmationsHint')}
              </Text>
            )}
          </View>
        </MenuRow>
      </View>
      {!selecting && action && (
        <PillButton
          primary
          small
          label={action.label}
          accessibilityLabel={`${action.label} · ${routine.title ?? ''}`}
          onPress={action.onPress}
          style={styles.action}
        />
      )}
      {!selecting && (
        // A tap beside the switch doesn't open the routine.
        <View {...keepTouch} style={styles.switch}>
          <AppSwitch
            accessibilityLabel={`${t('routines.activate')} · ${routine.title ?? ''}`}
            value={currentStatus === 'active'}
            disabled={status === 'done'}
            onValueChange={(value) => void toggle(routine, value)}
          />
        </View>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  card: {
    minHeight: 68,
    flexDirection: 'row',
    alignItems: 'stretch',
    borderRadius: radius.xl,
    overflow: 'hidden',
  },
  main: { flex: 1, minWidth: 0, justifyContent: 'center' },
  press: {
    minHeight: 68,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 12,
    paddingLeft: 16,
    paddingRight: 8,
    outlineOffset: -2,
  },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
  line: { fontSize: 14, lineHeight: 20 },
  action: { alignSelf: 'center' },
  switch: { justifyContent: 'center', paddingHorizontal: 10 },
});
