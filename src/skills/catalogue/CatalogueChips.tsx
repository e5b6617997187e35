import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { PickerTabs } from '@/skills/PickerTabs';
import { filledCategories, type PickerTab, usedGroups } from '@/skills/pickerLists';
import { categoryLabelKey, groupLabelKey } from '@/skills/records/categories';
import type { useCatalogueData } from './useCatalogueData';
import type { useCatalogueView } from './useCatalogueView';

type CatalogueChipsProps = {
  view: ReturnType<typeof useCatalogueView>;
  data: ReturnType<typeof useCatalogueData>;
};

export function CatalogueChips({ view, data }: CatalogueChipsProps) {
  const { scope, text, category, group, setCategory, setGroup } = view;
  const { counts, connectors } = data;
  const categories = useMemo(() => filledCategories(counts), [counts]);
  const groups = useMemo(() => usedGroups(connectors), [connectors]);
  if (text.trim()) return <View style={styles.noChips} />;
  if (scope === 'skills' && categories.length) {
    const tabs = categories.map((key): PickerTab<typeof category> => ({ key, label: categoryLabelKey(key) }));
    return (
      <PickerTabs
        tabs={[{ key: 'all', label: 'skills.all' }, ...tabs]}
        value={category}
        onChange={setCategory}
      />
    );
  }
  if (scope === 'connectors' && groups.length) {
    const tabs = groups.map((key): PickerTab<typeof group> => ({ key, label: groupLabelKey(key) }));
    return (
      <PickerTabs
        tabs={[{ key: 'all', label: 'connectors.all' }, ...tabs]}
        value={group}
        onChange={setGroup}
      />
    );
  }
  return <View style={scope === 'skills' || scope === 'connectors' ? styles.waiting : styles.noChips} />;
}

const styles = StyleSheet.create({ noChips: { height: 12 }, waiting: { height: 58 } });
