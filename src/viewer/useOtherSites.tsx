import { useCallback, useState } from 'react';
import { useCopy } from '@/i18n/useCopy';
import { PageBar } from './PageBar';

const COPY = {
  en: {
    fetch: 'Show content from other sites',
    beginAnew: 'Show content from other sites. The page starts over.',
  },
  'zh-CN': {
    fetch: '显示来自其他网站的内容',
    beginAnew: '显示来自其他网站的内容，页面会从头开始',
  },
  'zh-TW': {
    fetch: '顯示來自其他網站的內容',
    beginAnew: '顯示來自其他網站的內容，頁面會從頭開始',
  },
};

/**
 * Parts of a file that lie on other sites: fetched at once, they would tell those that it was opened. `way`: a page that
 * begins anew for them forgets what was done on it.
 */
export function useOtherSites(way: keyof typeof COPY.en = 'fetch') {
  const copy = useCopy(COPY);
  const [state, setState] = useState<'unused' | 'wanted' | 'refused' | 'allowed'>('unused');
  const noteMissing = useCallback(() => setState((now) => (now === 'unused' ? 'wanted' : now)), []);
  return {
    areShown: state === 'allowed',
    noteMissing,
    bar: state === 'wanted' && (
      <PageBar text={copy[way]} onPress={() => setState('allowed')} onClose={() => setState('refused')} />
    ),
  };
}
