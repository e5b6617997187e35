/*
 * Loads a page in a locked web view, with a spinner over it until it has loaded. The outer
 * component counts the attempts and puts the count into the key, so a retry mounts a fresh web
 * view that starts in `loading`. In the inner one, a failure changes the phase, and an effect then
 * waits and asks for the next attempt. Links are first judged by `answerLink`.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { waitForRetry } from '@/cache/queryRetries';
import { useTranslation } from '@/i18n/translation';
import { LockedWebView } from '@/platform/pages/LockedWebView';
import { openSystemLink } from '@/platform/system/systemLinks';
import { Spinner } from '@/ui/controls/Spinner';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { answerLink, type LegalDocument, type LegalPage } from './legalPages';

/**
 * Defined outside the component so that the web view gets the same object on every render.
 */
const RIGHTS = { storage: true };

type SitePageProps = {
  url: string;
  page: LegalPage;
  onDocument: (doc: LegalDocument) => void;
  offersRetry?: boolean;
};

/** A page of our own website. After a failure, it loads again by itself. */
export function SitePage(props: SitePageProps) {
  const [attempt, setAttempt] = useState(0);
  return (
    <Attempt
      key={`${attempt} ${props.url}`}
      {...props}
      failures={attempt}
      onRetry={() => setAttempt((last) => last + 1)}
    />
  );
}

function Attempt({
  url,
  page,
  onDocument,
  offersRetry = false,
  failures,
  onRetry,
}: SitePageProps & { failures: number; onRetry: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [phase, setPhase] = useState<'loading' | 'shown' | 'failed'>('loading');

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt mounts a new component, whose other values never change
  useEffect(() => {
    if (phase !== 'failed') return;
    // A tap on the retry button or leaving the page can come before the wait is over. The cleanup
    // then clears this flag, and the old wait no longer starts an attempt.
    let isWanted = true;
    // `failures` counts the attempts before this one, so the first failure waits for retry 1 and
    // the second for retry 2.
    void waitForRetry(failures + 1).then(() => isWanted && onRetry());
    return () => {
      isWanted = false;
    };
  }, [phase]);

  const mayOpen = (address: string) => {
    // The origin comes from the page's own address, so links are measured against the site that
    // was loaded.
    const answer = answerLink(address, page, new URL(url).origin);
    if (answer === 'mail') openSystemLink(address).catch(() => {});
    else if (answer === 'terms' || answer === 'privacy') onDocument(answer);
    // Only `open` lets the web view follow the link itself. Mail and the other document are
    // handled above, outside the web view, and a refused link does nothing.
    return answer === 'open';
  };

  if (phase === 'failed') {
    return (
      <View style={styles.failure}>
        <SettingsFeedback error={t('common.loadFailed')} onRetry={offersRetry ? onRetry : undefined} />
      </View>
    );
  }
  return (
    <View style={styles.fill}>
      <LockedWebView
        url={url}
        rights={RIGHTS}
        mayOpen={mayOpen}
        // A server's error response has a page, too, so `onLoad` may follow `onError`.
        onLoad={() => setPhase((now) => (now === 'loading' ? 'shown' : now))}
        onError={() => setPhase('failed')}
        // Documents without a background colour have black text, which needs white behind it.
        style={[styles.fill, { backgroundColor: page === 'status' ? colors.bg : '#ffffff' }]}
      />
      {phase === 'loading' && (
        <View style={[styles.loading, { backgroundColor: colors.bg }]}>
          <Spinner />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  failure: { padding: 16 },
  loading: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});
