import { copyLang } from '@/i18n/languages';
import { useTranslation } from '@/i18n/translation';
import { fmtShare } from '@/sharing/texts/shareTexts';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import type { WorksList } from '@/work/works-list/useWorksList';
import { CATEGORY_TEXT_KEYS } from './FilesTabHeader';
import type { FilesTab } from './useFilesTab';
import { useWorksCopy } from './worksCopy';

export function EmptyFilesNote({ tab, list }: { tab: FilesTab; list: WorksList }) {
  const copy = useWorksCopy();
  const { i18n } = useTranslation();
  if (list.listLoading || list.listError || !list.isEmpty || list.visibleJobs.length) return null;

  if (tab.searchText.trim() || tab.effectiveSource) return <EmptyNote text={copy.noResults} />;
  if (tab.sharedOnly) return <EmptyNote title={copy.sharedEmpty} text={copy.sharedHint} />;
  if (tab.category === 'all') return <EmptyNote text={copy.empty} />;
  const categoryName = copy[CATEGORY_TEXT_KEYS[tab.category]];
  const isChinese = copyLang(i18n.language) !== 'en';
  return (
    <EmptyNote
      text={fmtShare(copy.emptyKind, { kind: isChinese ? categoryName : categoryName.toLowerCase() })}
    />
  );
}
