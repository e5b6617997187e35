import { createContext, type ReactNode, useContext, useEffect, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { installAiDataConsentRequester, phoneOwed } from '@/api/request/gates/gateRequesters';
import { useAuth } from '@/auth/AuthProvider';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ConsentSheet } from './ConsentSheet';
import { createAiDataConsent } from './consentState';

const consent = createAiDataConsent(api);
const { refreshStatus, requestConsent, revokeConsent } = consent;

/** Also false while the user still has to verify a phone number, because that comes first. */
const hasConsent = () => consent.store.get().status === 'granted' && !phoneOwed();

const operations = { refreshStatus, requestConsent, revokeConsent, hasConsent };
type AiDataConsentValue = typeof operations & {
  status: 'loading' | 'granted' | 'declined';
  loadError: boolean;
  checking: boolean;
  busy: boolean;
};

const SPINNER_AFTER_MS = 600;

const ConsentContext = createContext<AiDataConsentValue | null>(null);

/** Asks for consent to share data with AI services. Covers the app until it is known whether to ask. */
export function AiDataConsentProvider({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  const { user, initializing } = useAuth();
  const userId = user?.id ?? null;
  const state = consent.store.use();
  const { status, answered, loadError, checking, busy, asking, saveError } = state;

  useEffect(() => {
    consent.switchUser(userId);
  }, [userId]);
  useEffect(() => installAiDataConsentRequester((force) => requestConsent({ force })), []);

  const value = useMemo(
    () => ({ ...operations, status, loadError, checking, busy }),
    [status, loadError, checking, busy],
  );
  // Who has answered before doesn't wait for the server.
  const isStateLoaded = state.userId === userId && (answered || status !== 'loading');
  const isKnown = !initializing && (!userId || isStateLoaded);
  return (
    <ConsentContext value={value}>
      {children}
      {/* Covers the pages instead of replacing them: unmounting would lose a page opened from a link. */}
      {!isKnown && (
        <View style={[StyleSheet.absoluteFill, styles.centered, { backgroundColor: colors.bg }]}>
          <LateSpinner after={SPINNER_AFTER_MS} />
        </View>
      )}
      <ConsentSheet
        visible={isKnown && userId !== null && asking}
        busy={busy}
        saveError={saveError}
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
