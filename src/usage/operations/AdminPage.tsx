/*
 * Shows the operators' web page in a web view and talks to it through a bridge. When the web page
 * says that it is ready, the spinner goes away and the app sends it the language, theme and font
 * scale. If that message doesn't come in time, or the web view reports an error, onFail is called.
 * Each page load resets this state, so the exchange begins again.
 */
import { useEffect, useRef, useState } from 'react';
import { Platform, StyleSheet, useWindowDimensions, View } from 'react-native';
import { copyLang } from '@/i18n/languages';
import { useUiLanguage } from '@/i18n/translation';
import { LockedWebView, type LockedWebViewHandle } from '@/platform/pages/LockedWebView';
import { useBackCloses } from '@/platform/screen/layers';
import { Spinner } from '@/ui/controls/Spinner';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AdminFrame } from './AdminFrame';
import { createAdminBridge } from './adminBridge';
import { BACK_SCRIPT, fontScaleScript, mayAdminPageOpen, POLICY_SCRIPT } from './adminPageRules';

/** If the web page sends no message within this time, loading has failed, whatever the web view reports. */
const ANSWER_MS = 20_000;

const RIGHTS = { storage: true };

type AdminPageProps = { ownerId: string; url: string; onFail: () => void };

export function AdminPage({ ownerId, url, onFail }: AdminPageProps) {
  const { colors, scheme } = useTheme();
  const lang = copyLang(useUiLanguage());
  const fontScale = useWindowDimensions().fontScale || 1;
  const page = useRef<LockedWebViewHandle>(null);
  /** Counts the web page's "ready" messages. Each is answered with the language, theme and font scale. */
  const [greetings, setGreetings] = useState(0);
  const [canGoBack, setCanGoBack] = useState(false);
  // Created once, with the first ownerId and url; later values wouldn't reach it. AdminUsageScreen
  // therefore uses keys that remount this component when either changes.
  const [bridge] = useState(() =>
    createAdminBridge({
      ownerId,
      url,
      // The ref is read at the time of sending, because the web view isn't mounted yet when the
      // bridge is created.
      send: (text) => page.current?.send(text),
      // A count, unlike a flag, also changes with a second message, which makes the effect below
      // answer again.
      onReady: () => setGreetings((count) => count + 1),
      onCanGoBack: setCanGoBack,
    }),
  );
  const isReady = greetings > 0;

  // `close` becomes the effect's cleanup and runs on unmount. Like `receive`, it is passed as a
  // bare function, so neither may depend on `this`.
  useEffect(() => bridge.close, [bridge]);
  useEffect(() => {
    // The script doesn't need a ready web page, but the message below does. While the component
    // stays mounted, a change of language, theme or font scale runs both again.
    page.current?.run(fontScaleScript(fontScale));
    if (!greetings) return;
    const supportedFeatures = { grantBridge: true, membershipBridge: true };
    bridge.sendMessage({ kind: 'admin-usage-init', lang, theme: scheme, fontScale, ...supportedFeatures });
  }, [bridge, greetings, lang, scheme, fontScale]);

  // The parent passes a new onFail on each render. As a dependency of the timer effect, it would
  // restart the wait each time; the ref gives the timer the latest one without that.
  const latestOnFail = useRef(onFail);
  latestOnFail.current = onFail;
  // Becoming ready clears the timer, and a page load after that starts a full new wait. A load
  // that begins while still waiting doesn't extend the time.
  useEffect(() => {
    if (isReady) return;
    const timer = setTimeout(() => latestOnFail.current(), ANSWER_MS);
    return () => clearTimeout(timer);
  }, [isReady]);

  const goBack = () => {
    // On the web, the app can't run scripts in the embedded page, so it sends a message.
    if (Platform.OS === 'web') bridge.sendMessage({ kind: 'admin-usage-back' });
    else page.current?.run(BACK_SCRIPT);
  };
  useBackCloses(isReady && canGoBack, goBack);

  return (
    <AdminFrame onBack={isReady && canGoBack ? goBack : undefined}>
      <View style={styles.fill}>
        <LockedWebView
          ref={page}
          url={url}
          zoomDisabled
          fixedTextSize
          rights={RIGHTS}
          incognito
          startScript={POLICY_SCRIPT}
          mayOpen={(address, isTopFrame) => mayAdminPageOpen(address, url, isTopFrame)}
          onStart={() => {
            // The new document hasn't greeted yet, and the old one's canGoBack no longer applies.
            // Resetting both brings back the spinner and lets the header button leave the screen.
            setGreetings(0);
            setCanGoBack(false);
            bridge.startPageLoad();
          }}
          onLoad={() => {
            // Again, because Android doesn't run `startScript` reliably.
            page.current?.run(POLICY_SCRIPT);
            // The effect may have run before this document existed, so the font scale is applied
            // here too.
            page.current?.run(fontScaleScript(fontScale));
          }}
          onMessage={bridge.receive}
          onError={onFail}
          style={[styles.fill, { backgroundColor: colors.bg }]}
        />
        {!isReady && (
          <View style={[styles.cover, { backgroundColor: colors.bg }]}>
            <Spinner />
          </View>
        )}
      </View>
    </AdminFrame>
  );
}

/**
 * The cover lies over the web view instead of replacing it, because the page must load underneath
 * to become ready.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  cover: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});
