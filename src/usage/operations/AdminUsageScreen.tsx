/*
 * Asks whether the signed-in user may view usage, then opens the admin web page or explains why it
 * can't. Failure is checked first, then the right, then refusal; the spinner is what remains. A
 * failure reported by AdminPage replaces it with a problem page, whose button starts a new attempt
 * and asks for the right again.
 */
import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { useUiLanguage } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { hasLoadFailed } from '@/lib/queryStatus';
import { text } from '@/lib/readers';
import { AccountButton } from '@/ui/controls/AccountButton';
import { Spinner } from '@/ui/controls/Spinner';
import { CenteredPage } from '@/ui/pages/CenteredPage';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AdminFrame } from './AdminFrame';
import { AdminPage } from './AdminPage';
import { adminCapabilitiesQuery } from './adminCapabilities';
import { ADMIN_COPY } from './adminCopy';
import { adminPageAddress, isMainlandServer } from './adminPageRules';

export function AdminUsageRoute() {
  const user = text(useLocalSearchParams().user);
  // The key joins the signed-in id and the requested user, so a change of either starts over,
  // without the earlier attempts or failure.
  return (
    <SignedInPage>
      {({ id }) => <AdminUsageScreen key={`${id} ${user}`} ownerId={id} user={user} />}
    </SignedInPage>
  );
}

function AdminUsageScreen({ ownerId, user }: { ownerId: string; user?: string }) {
  const { scheme } = useTheme();
  const language = useUiLanguage();
  // Asks again on each mount, even if the cached answer is still fresh, so that a changed right is
  // noticed.
  const capabilities = useQuery({
    ...adminCapabilitiesQuery(ownerId),
    refetchOnMount: 'always',
  });
  const { data, isFetching, refetch } = capabilities;
  const [opening, setOpening] = useState({ attempt: 0, hasFailed: false, internationalServer: false });
  const { attempt, hasFailed, internationalServer } = opening;
  const url = adminPageAddress({ language, scheme, user, internationalServer });
  const reload = () => {
    // Spreading `opening` keeps internationalServer, so the server chosen after a failure stays in
    // use for later attempts.
    setOpening({ ...opening, attempt: attempt + 1, hasFailed: false });
    void refetch();
  };

  // A failure of the web page shows until the user reloads. A failure to load the rights is hidden
  // while a new request runs, so that reloading leads to the spinner.
  if (hasFailed || (hasLoadFailed(capabilities) && !isFetching))
    return <Problem kind="failed" onReload={reload} />;
  // A cached right opens the page at once, without waiting for the request under way. If that
  // request brings a refusal, the page is taken down.
  if (data?.can_view_usage) {
    return (
      <AdminPage
        key={`${url} ${attempt}`}
        ownerId={ownerId}
        url={url}
        onFail={() =>
          setOpening({
            attempt,
            hasFailed: true,
            // After a failure on the mainland server, the next attempt uses the international one.
            internationalServer: internationalServer || isMainlandServer(),
          })
        }
      />
    );
  }
  // A cached refusal may be out of date, so it counts only after the request has ended.
  if (data && !isFetching) return <Problem kind="refused" onReload={reload} />;
  return (
    <AdminFrame>
      <View style={styles.middle}>
        <Spinner />
      </View>
    </AdminFrame>
  );
}

/**
 * `kind` is also the name of the text in ADMIN_COPY, so a new kind needs a text of the same name.
 */
function Problem({ kind, onReload }: { kind: 'failed' | 'refused'; onReload: () => void }) {
  const copy = useCopy(ADMIN_COPY);
  return (
    <AdminFrame>
      <CenteredPage
        icon={kind === 'failed' ? 'cloud-offline-outline' : 'lock-closed-outline'}
        title={copy[kind]}
      >
        <AccountButton secondary label={copy.reload} onPress={onReload} />
      </CenteredPage>
    </AdminFrame>
  );
}

const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
