import { useCallback, useState } from 'react';
import { useCopy } from '@/i18n/useCopy';
import { PageBar } from './PageBar';

const COPY = {
  en: { fetch: 'Show content from other sites' },
  'zh-CN': { fetch: '显示来自其他网站的内容' },
  'zh-TW': { fetch: '顯示來自其他網站的內容' },
};

/** Parts of a file that lie on other sites: fetched at once, they would tell those that it was opened. */
export function useOtherSites() {
  const copy = useCopy(COPY);
  const [state, setState] = useState<'unused' | 'wanted' | 'refused' | 'allowed'>('unused');
  const noteMissing = useCallback(() => setState((now) => (now === 'unused' ? 'wanted' : now)), []);
  return {
    areShown: state === 'allowed',
    noteMissing,
    bar: state === 'wanted' && (
      <PageBar text={copy.fetch} onPress={() => setState('allowed')} onClose={() => setState('refused')} />
    ),
  };
}
