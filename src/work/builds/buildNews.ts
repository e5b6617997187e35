import type { BuildJob } from '@/api/endpoints/work/buildJobs';
import { inlineCopy, inlineFmt } from '@/i18n/inlineCopy';
import type { ContentLanguage } from '@/i18n/languages';

type Words = { untitled: string; made: (title: string) => string; changed: (title: string) => string };

const WORDS: Readonly<Record<ContentLanguage, Words>> = inlineCopy({
  en: {
    untitled: 'Mini-app',
    made: (title) => inlineFmt('{{0}} generated', [title]),
    changed: (title) => inlineFmt('{{0}} updated', [title]),
  },
  'zh-CN': {
    untitled: '小应用',
    made: (title) => `《${title}》已生成`,
    changed: (title) => `《${title}》已更新`,
  },
  'zh-TW': {
    untitled: '小應用',
    made: (title) => `《${title}》已生成`,
    changed: (title) => `《${title}》已更新`,
  },
});

export function buildNews({ status, title, kind }: BuildJob, language: ContentLanguage): string | null {
  if (status === 'failed' || status === 'cancelled') return null;
  const { untitled, made, changed } = WORDS[language];
  return (kind === 'chat' ? changed : made)(title || untitled);
}
