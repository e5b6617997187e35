/*
 * Words the message for a finished build in the given language, choosing between a created and an
 * updated app.
 */
import type { BuildJob } from '@/api/endpoints/work/buildJobs';
import { inlineCopy, inlineFmt } from '@/i18n/inlineCopy';
import type { ContentLanguage } from '@/i18n/languages';

type Words = { untitled: string; created: (title: string) => string; updated: (title: string) => string };

const WORDS: Readonly<Record<ContentLanguage, Words>> = inlineCopy({
  en: {
    untitled: 'Mini-app',
    created: (title) => inlineFmt('{{0}} generated', [title]),
    updated: (title) => inlineFmt('{{0}} updated', [title]),
  },
  'zh-CN': {
    untitled: '小应用',
    created: (title) => `《${title}》已生成`,
    updated: (title) => `《${title}》已更新`,
  },
  'zh-TW': {
    untitled: '小應用',
    created: (title) => `《${title}》已生成`,
    updated: (title) => `《${title}》已更新`,
  },
});

/** Null if the build hasn't succeeded. */
export function buildEndText({ status, title, kind }: BuildJob, language: ContentLanguage): string | null {
  // Any other status counts as success, so callers must pass only jobs that have ended.
  if (status === 'failed' || status === 'cancelled') return null;
  // A job of kind 'chat' titled 'Garden' gives "Garden updated" in English; a new app without a
  // title gives "Mini-app generated".
  const { untitled, created, updated } = WORDS[language];
  // Builds of the kind "chat" change an existing app.
  return (kind === 'chat' ? updated : created)(title || untitled);
}
