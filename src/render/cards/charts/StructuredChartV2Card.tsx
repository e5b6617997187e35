/*
 * Shows a chart page from the service in a locked web view. Loading starts at once or after a tap,
 * depending on `autoLoad`; a notice stands in until a page has arrived, and returns if the web
 * view fails to show it.
 */
import { useQuery } from '@tanstack/react-query';
import { memo, useState } from 'react';
import { api } from '@/api/api';
import { LockedWebView } from '@/platform/pages/LockedWebView';
import { HoldDrawerSwipe } from '@/ui/controls/HoldDrawerSwipe';
import type { Scheme } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ChartFrame, ChartNotice } from './ChartFrame';
import {
  isSafeStructuredChartV2Navigation,
  normalizeStructuredChartV2Render,
  STRUCTURED_CHART_V2_BASE_URL,
} from './chartRecords';

const USUAL_HEIGHT = 260;

async function readPage(artifactId: string, scheme: Scheme) {
  const page = normalizeStructuredChartV2Render(await api.structuredChartRender(artifactId, scheme));
  // Makes an unusable answer fail the query, which leads to the notice with a retry button.
  if (!page) throw new Error('Not a chart');
  return page;
}

type ChartPageProps = {
  artifactId: string;
  autoLoad?: boolean;
};

/** A chart that the service has rendered as an HTML page. */
const StructuredChartV2Card = memo(({ artifactId, autoLoad = true }: ChartPageProps) => {
  const { scheme } = useTheme();
  const [isRequested, setRequested] = useState(false);
  const shouldLoad = autoLoad || isRequested;
  /** `dataUpdatedAt` of the page that the web view couldn't show; 0 if there is none. */
  const [failedPage, setFailedPage] = useState(0);
  // The scheme is part of the key because the page is rendered for it: after a theme change, the
  // other page is loaded and cached separately.
  const { data, dataUpdatedAt, isFetching, refetch } = useQuery({
    queryKey: ['chart-page', artifactId, scheme],
    queryFn: () => readPage(artifactId, scheme),
    enabled: shouldLoad,
    staleTime: Number.POSITIVE_INFINITY,
  });
  // The tap only enables the query, which then fetches by itself.
  if (!shouldLoad)
    return <ChartNotice height={USUAL_HEIGHT} state="waiting" onLoad={() => setRequested(true)} />;
  // A retry that succeeds changes `dataUpdatedAt`, so it no longer equals `failedPage` and the new
  // page is tried without resetting the state.
  if (!data || failedPage === dataUpdatedAt)
    return (
      <ChartNotice
        height={USUAL_HEIGHT}
        state={isFetching ? 'loading' : 'failed'}
        onLoad={() => void refetch()}
      />
    );
  return (
    <ChartFrame>
      <HoldDrawerSwipe>
        <LockedWebView
          url={STRUCTURED_CHART_V2_BASE_URL}
          html={data.html}
          scrollDisabled
          sharesTouches
          fixedTextSize
          mayOpen={(url, isTopFrame) => isSafeStructuredChartV2Navigation({ url, isTopFrame })}
          onError={() => setFailedPage(dataUpdatedAt)}
          style={{ height: data.height }}
        />
      </HoldDrawerSwipe>
    </ChartFrame>
  );
});

export default StructuredChartV2Card;
