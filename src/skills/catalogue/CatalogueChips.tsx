/*
 * Shows the row of filter chips: categories for skills, groups for connectors, each after an "all"
 * chip. The selection lives in `view`, and the chips offered are derived from `data`. Where there
 * are no chips, an empty view takes their place.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { groupsInUse, nonEmptyCategories } from '@/skills/pickerLists';
import { categoryLabelKey, groupLabelKey } from '@/skills/records/categories';
import { ChipTabs } from '@/ui/controls/Tabs';
import type { useCatalogueData } from './useCatalogueData';
import type { useCatalogueView } from './useCatalogueView';

type CatalogueChipsProps = {
  view: ReturnType<typeof useCatalogueView>;
  data: ReturnType<typeof useCatalogueData>;
};

export function CatalogueChips({ view, data }: CatalogueChipsProps) {
  const { t } = useTranslation();
  const { scope, text, category, group, setCategory, setGroup } = view;
  const { counts, connectors } = data;
  const categories = useMemo(() => nonEmptyCategories(counts), [counts]);
  const groups = useMemo(() => groupsInUse(connectors), [connectors]);
  // Search results aren't narrowed by category or group, so the chips give way to a small gap.
  // Text made of spaces alone doesn't count as a search.
  if (text.trim()) return <View style={styles.noChips} />;
  if (scope === 'skills' && categories.length) {
    return (
      <ChipTabs
        tabs={[
          { key: 'all', label: t('skills.all') },
          ...categories.map((key) => ({ key, label: t(categoryLabelKey(key)) })),
        ]}
        value={category}
        onChange={setCategory}
        style={styles.chips}
      />
    );
  }
  if (scope === 'connectors' && groups.length) {
    return (
      <ChipTabs
        tabs={[
          { key: 'all', label: t('connectors.all') },
          ...groups.map((key) => ({ key, label: t(groupLabelKey(key)) })),
        ]}
        value={group}
        onChange={setGroup}
        style={styles.chips}
      />
    );
  }
  // On the skills and connectors tabs the chips may still be on their way, so a taller space is
  // held for them and the list below moves less when they appear. The other tabs have no chips and
  // keep the small gap.
  const areChipsLoading = scope === 'skills' || scope === 'connectors';
  return <View style={areChipsLoading ? styles.loadingChips : styles.noChips} />;
}

const styles = StyleSheet.create({
  chips: { marginVertical: 7 },
  noChips: { height: 12 },
  loadingChips: { height: 58 },
});
