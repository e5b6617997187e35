import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import { useIsPageCurrent } from '@/auth/useIsPageCurrent';
import { computerStateQuery } from '@/computers/computerQueries';
import { userErrorMessage } from '@/i18n/errorWording';
import { useTranslation } from '@/i18n/translation';
import { useToast } from '@/ui/notices/useToast';

/** Signs the cloud browser out of a website. `signingOut` is the website's domain until that has ended, then "". */
export function useSiteSignOut(ownerId: string) {
  const { t } = useTranslation();
  const toast = useToast();
  const client = useQueryClient();
  const [signingOut, setSigningOut] = useState('');
  const isPageCurrent = useIsPageCurrent(ownerId);

  async function signOut(domain: string) {
    if (signingOut) return;
    setSigningOut(domain);
    const { queryKey } = computerStateQuery(ownerId);
    try {
      await api.logoutComputerSite(domain);
      await client.cancelQueries({ queryKey });
      if (!isPageCurrent()) return;
      client.setQueryData(queryKey, (state) => {
        const { cloud } = state ?? {};
        const others = cloud?.logged_in?.filter((site) => site.domain !== domain);
        return state && { ...state, cloud: cloud && { ...cloud, logged_in: others } };
      });
      toast.success(t('computer.loggedOut', { domain }));
    } catch (failure) {
      if (isPageCurrent()) toast.error(userErrorMessage(failure, t('browser.controlFailed')));
    } finally {
      setSigningOut('');
      void client.invalidateQueries({ queryKey });
    }
  }
  return { signingOut, signOut };
}
