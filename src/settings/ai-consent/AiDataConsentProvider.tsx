import { createContext, type ReactNode, useContext, useEffect, useMemo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { installAiDataConsentRequester, phoneOwed } from '@/api/gates/gateRequesters';
import { useAuth } from '@/auth/AuthProvider';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ConsentSheet } from './ConsentSheet';
import { createAiDataConsent } from './consentState';

export { requestAiDataConsent } from '@/api/gates/gateRequesters';

const consent = createAiDataConsent(api);
const { refreshStatus, requestConsent, revokeConsent } = consent;

/** Holds right now, and nothing else has to be asked first. */
const hasConsent = () => consent.store.get().status === 'granted' && !phoneOwed();

const operations = { refreshStatus, requestConsent, revokeConsent, hasConsent };
type AiDataConsentValue = typeof operations & {
  status: 'loading' | 'granted' | 'declined';
  loadError: boolean;
  checking: boolean;
  busy: boolean;
};

const ConsentContext = createContext<AiDataConsentValue | null>(null);

/** Covers the app until the user's consent is known, asks for it, and answers everybody who needs it. */
export function AiDataConsentProvider({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  const userId = useAuth().user?.id ?? null;
  const state = consent.store.use((current) => current);
  const { status, loadError, checking, busy, asking, saveFailed } = state;

  useEffect(() => {
    consent.follow(userId);
  }, [userId]);
  useEffect(() => installAiDataConsentRequester(requestConsent), []);

  const value = useMemo(
    () => ({ ...operations, status, loadError, checking, busy }),
    [status, loadError, checking, busy],
  );
  const known = !userId || (state.userId === userId && status !== 'loading');
  return (
    <ConsentContext value={value}>
      {children}
      {/* Over the pages, not in their place: the one that a link has opened would be lost. */}
      {!known && (
        <View style={[StyleSheet.absoluteFill, styles.centered, { backgroundColor: colors.bg }]}>
          <ActivityIndicator color={colors.textDim} />
        </View>
      )}
      <ConsentSheet
        visible={known && userId !== null && asking}
        busy={busy}
        saveFailed={saveFailed}
        onAgree={consent.agree}
        onNotNow={consent.notNow}
      />
    </ConsentContext>
  );
}

export function useAiDataConsent(): AiDataConsentValue {
  const value = useContext(ConsentContext);
  if (!value) throw new Error('useAiDataConsent must be used within <AiDataConsentProvider>');
  return value;
}

const styles = StyleSheet.create({ centered: { alignItems: 'center', justifyContent: 'center' } });
