import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import { useIsPageCurrent } from '@/auth/useIsPageCurrent';
import { computerStateQuery } from '@/computers/computerQueries';
import { userErrorMessage } from '@/i18n/errorWording';
import { useTranslation } from '@/i18n/translation';
import { useToast } from '@/ui/toast/ToastProvider';

export function useSiteSignOut(ownerId: string) {
  const { t } = useTranslation();
  const toast = useToast();
  const client = useQueryClient();
  const [leaving, setLeaving] = useState('');
  const isWanted = useIsPageCurrent(ownerId);

  async function signOut(domain: string) {
    if (leaving) return;
    setLeaving(domain);
    const { queryKey } = computerStateQuery(ownerId);
    try {
      await api.logoutComputerSite(domain);
      await client.cancelQueries({ queryKey });
      if (!isWanted()) return;
      client.setQueryData(queryKey, (known) => {
        const { cloud } = known ?? {};
        const others = cloud?.logged_in?.filter((site) => site.domain !== domain);
        return known && { ...known, cloud: cloud && { ...cloud, logged_in: others } };
      });
      toast.success(t('computer.loggedOut', { domain }));
    } catch (failure) {
      if (isWanted()) toast.error(userErrorMessage(failure, t('browser.controlFailed')));
    } finally {
      setLeaving('');
      void client.invalidateQueries({ queryKey });
    }
  }
  return { leaving, signOut };
}
