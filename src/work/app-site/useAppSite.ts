import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import { failureDetail } from '@/api/request/apiError';
import { useTranslation } from '@/i18n/translation';
import { useAttempt } from '@/ui/controls/useAttempt';
import { type AppSite, asSiteAddress, isSiteAddress, ownAddress } from './appSite';

/** The site of an app, and the address that its owner types. */
export function useAppSite(appId: string) {
  const { t } = useTranslation();
  const client = useQueryClient();
  const queryKey = ['app-site', appId] as const;
  const site = useQuery({ queryKey, queryFn: () => api.getAppSite(appId), enabled: appId !== '' });
  // Nobody else's change takes away what is being typed.
  const [typed, setTyped] = useState<string | null>(null);
  const { busy, error, attempt } = useAttempt(
    (failure) => failureDetail(failure, 'message') || t('sites.fail'),
  );

  const write = (change: () => Promise<AppSite>) =>
    void attempt(async () => {
      const changed = await change();
      await client.cancelQueries({ queryKey });
      client.setQueryData(queryKey, changed);
      setTyped(null);
      void client.invalidateQueries({ queryKey: ['my-apps'] });
    });
  const slug = site.data?.slug ?? '';
  const address = typed ?? (site.data ? ownAddress(site.data) : '');
  return {
    site: site.data,
    failed: site.isError && !site.data,
    reading: site.isFetching,
    reload: () => void site.refetch(),
    busy,
    error,
    address,
    type: (text: string) => setTyped(asSiteAddress(text)),
    isRenamed: slug !== '' && address !== slug,
    isUsable: isSiteAddress(address),
    save: () => write(() => api.setAppSiteSlug(appId, address)),
    publish: () => write(() => api.publishAppSite(appId, slug ? null : address)),
    unpublish: () => write(() => api.unpublishAppSite(appId)),
  };
}

export type AppSitePage = ReturnType<typeof useAppSite>;
