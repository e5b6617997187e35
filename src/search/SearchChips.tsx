/*
 * Draws the search tabs as picker tabs; the parent holds the chosen one.
 */
import { PickerTabs } from '@/skills/PickerTabs';
import { SEARCH_TABS, type SearchTab } from './resultList';

type SearchChipsProps = { value: SearchTab; onChange: (tab: SearchTab) => void };

export const SearchChips = (props: SearchChipsProps) => <PickerTabs tabs={SEARCH_TABS} {...props} />;
