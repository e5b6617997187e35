/*
 * Holds the typed text and the chosen tab of the search page and passes slower copies of both to
 * the results. The field and the tabs use the immediate values, so they react at once while the
 * list follows.
 */
import { useDeferredValue, useState } from 'react';
import { StyleSheet } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { useTranslation } from '@/i18n/translation';
import { useDebounced } from '@/lib/useDebounced';
import { ChipTabs } from '@/ui/controls/Tabs';
import { BannerSpace } from '@/ui/layout/bannerSpace';
import { ListPage } from '@/ui/pages/ListPage';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { SEARCH_TABS, type SearchTab } from './resultList';
import { SearchBar } from './SearchBar';
import { SearchResults } from './SearchResults';

/**
 * Pause in typing, in milliseconds, before the text becomes a query.
 */
const SEARCH_AFTER_MS = 220;

/**
 * The key gives each account its own `Search`, so text and tab start afresh if the signed-in user
 * changes.
 */
export const SearchScreen = () => (
  <SignedInPage returnTo="/search">{({ id }) => <Search key={id} ownerId={id} />}</SignedInPage>
);

function Search({ ownerId }: { ownerId: string }) {
  const { t } = useTranslation();
  const [text, setText] = useState('');
  const [tab, setTab] = useState<SearchTab>('all');
  // Trimmed after the pause, so a space typed at the end gives the same query and no new search.
  const query = useDeferredValue(useDebounced(text, SEARCH_AFTER_MS).trim());
  // Also the key of the results, so a new tab gets a new list, with its own scroll position and
  // with all groups folded.
  const shownTab = useDeferredValue(tab);
  return (
    <ListPage plain>
      <ScreenReaderText accessibilityRole="header" aria-level={1}>
        {t('drawer.search')}
      </ScreenReaderText>
      <ChipTabs
        tabs={SEARCH_TABS.map(({ key, label }) => ({ key, label: t(label) }))}
        value={tab}
        onChange={setTab}
        style={styles.tabs}
      />
      <BannerSpace />
      <SearchResults key={shownTab} ownerId={ownerId} query={query} tab={shownTab} onChooseTab={setTab} />
      <SearchBar value={text} onChangeText={setText} />
    </ListPage>
  );
}

const styles = StyleSheet.create({ tabs: { marginVertical: 7 } });
