/*
 * Runs the multi-select parts over a short fixed list. The hook holds the mode and the picked
 * names, and this section swaps its parts by mode: a start button outside selection, and a bar,
 * ticks and actions within it. Both actions merely leave the mode, so the rows themselves don't
 * change.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { SelectionActions, SelectTick } from '@/ui/selection/SelectionActions';
import { SelectionBar } from '@/ui/selection/SelectionBar';
import { allPicked, useMultiSelect } from '@/ui/selection/useMultiSelect';

/**
 * A name is the row's label, its React key and its entry in `picked`, so the names must be
 * distinct.
 */
const ROWS = ['Atlas', 'Borealis', 'Cumulus', 'Dunes'];

/**
 * A press on a row means two things: outside selection it calls `start` with that row, and within
 * selection it toggles the row. The start button wraps its call in an arrow function so that the
 * press event isn't passed on as a row. With nothing picked, the actions are disabled, but the bar
 * can still be closed.
 */
export function SelectionSection() {
  const { t } = useTranslation();
  const { selecting, picked, start, exit, toggle, pickAll } = useMultiSelect();
  return (
    <View style={styles.list}>
      {selecting ? (
        <SelectionBar
          count={picked.size}
          allPicked={allPicked(ROWS, picked)}
          onPickAll={() => pickAll(ROWS)}
          onClose={exit}
        />
      ) : (
        <PillButton label={t('select.start')} onPress={() => start()} style={styles.start} />
      )}
      <SettingsGroup>
        {ROWS.map((row) => (
          <SettingsRow
            key={row}
            label={row}
            leading={selecting && <SelectTick checked={picked.has(row)} />}
            onPress={() => (selecting ? toggle(row) : start(row))}
            last={row === ROWS.at(-1)}
          />
        ))}
      </SettingsGroup>
      {selecting && (
        <SelectionActions
          bottom={12}
          disabled={picked.size === 0}
          actions={[
            { label: t('common.rename'), icon: 'create-outline', onPress: exit },
            { label: t('common.delete'), icon: 'trash-outline', onPress: exit, destructive: true },
          ]}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { minHeight: 400 },
  start: { alignSelf: 'flex-start', marginBottom: 12 },
});
