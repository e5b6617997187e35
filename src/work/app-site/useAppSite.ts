import { useQuery, useQueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { failureDetail, isNotFound } from '@/api/request/apiError';
import { retryInterval } from '@/cache/queryRetries';
import { showAnswer } from '@/cache/showAnswer';
import { keptText, useKeptText } from '@/composer/drafts/useKeptText';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { useAttempt } from '@/ui/controls/useAttempt';
import {
  type AppSite,
  currentOrSuggestedAddress,
  isPropagating,
  isSiteAddress,
  toSiteAddress,
} from './appSite';

const PROPAGATION_POLL_MS = 30_000;

export function useAppSite(appId: string) {
  const { t } = useTranslation();
  const client = useQueryClient();
  const queryKey = ['app-site', appId] as const;
  const site = useQuery({
    queryKey,
    queryFn: () => api.getAppSite(appId),
    enabled: appId !== '',
    refetchInterval: (query) =>
      retryInterval(query) || (isPropagating(query.state.data) && PROPAGATION_POLL_MS),
  });
  // Kept apart from the fetched record, so that a refetch doesn't overwrite what the user types.
  const draftName = `site-address:${appId}`;
  const [typed, keepTyped] = useKeptText(draftName);
  const { busy, error, attempt, clearingError } = useAttempt(
    (failure) => failureDetail(failure, 'message') || t('sites.fail'),
  );

  /** Afterwards, the field shows the stored address, unless the user has typed another one meanwhile. */
  const saveChange = (request: () => Promise<AppSite>, isDone: (site: AppSite) => boolean) =>
    void attempt(async () => {
      const typedBefore = keptText(draftName);
      try {
        const answer = await request().catch(async (failure: unknown) => {
          // If only the response was lost, the server has made the change, so the site is fetched before an
          // error is shown.
          const found = await api.getAppSite(appId).catch(() => null);
          if (!found || !isDone(found)) throw failure;
          return found;
        });
        await showAnswer(client, queryKey, answer);
        if (keptText(draftName) === typedBefore) keepTyped(null);
      } finally {
        for (const key of [queryKey, ['my-apps'] as const]) void client.invalidateQueries({ queryKey: key });
      }
    });
  const slug = site.data?.slug ?? '';
  const address = typed ?? (site.data ? currentOrSuggestedAddress(site.data) : '');
  return {
    site: site.data,
    hasFailed: hasLoadFailed(site) && !site.data,
    isGone: isNotFound(site.error),
    isFetching: site.isFetching,
    reload: () => void site.refetch(),
    busy,
    error,
    address,
    typeAddress: clearingError((text: string) => keepTyped(toSiteAddress(text))),
    isRenamed: slug !== '' && address !== slug,
    isValidAddress: isSiteAddress(address),
    save: () =>
      saveChange(
        () => api.setAppSiteSlug(appId, address),
        (now) => now.slug === address,
      ),
    publish: () =>
      saveChange(
        // Null: the site keeps the address that it has.
        () => api.publishAppSite(appId, slug ? null : address),
        (now) => !!now.published && (slug !== '' || now.slug === address),
      ),
    unpublish: () =>
      saveChange(
        () => api.unpublishAppSite(appId),
        (now) => !now.published,
      ),
  };
}

export type AppSitePage = ReturnType<typeof useAppSite>;
