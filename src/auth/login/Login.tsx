/*
 * Shows the sign-in page, and takes the user onward as soon as there is a signed-in user. The page
 * first reads what was typed earlier, then passes it to the card as initial values. The card owns
 * the state that its tabs share: the account, the password, the region options, the code form and
 * a single `attempt` for progress and errors. Changes to the typed data, apart from the password
 * and the code, are stored again. After sign-in the destination is profile setup, the page that
 * asked for the sign-in, or the home page.
 */
import { type Href, Redirect, router, useFocusEffect, useLocalSearchParams } from 'expo-router';
import { useCallback, useEffect, useState } from 'react';
import { type LayoutChangeEvent, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import type { User } from '@/api/session/session';
import { useCopy } from '@/i18n/useCopy';
import { UnderlineTabs } from '@/ui/controls/Tabs';
import { useAttempt } from '@/ui/controls/useAttempt';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { isFlatWindow } from '@/ui/layout/windowSizes';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useAuth } from '../AuthProvider';
import { keepTypedSignIn, type TypedSignIn, typedSignIn } from '../rememberedSignIn';
import { safeReturnTo } from '../signInRules';
import { CodeSignInForm } from './CodeSignInForm';
import { LoginHead } from './LoginHead';
import { LegalLine, PasswordLinks } from './LoginLinks';
import { loginCopy } from './loginCopy';
import { PasswordSignInForm } from './PasswordSignInForm';
import { RegionSheet } from './RegionSheet';
import { SocialButtons } from './SocialButtons';
import { contactKindOf } from './typedAccount';
import { useCodeSignIn } from './useCodeSignIn';
import { useSignInOptions } from './useSignInOptions';

/**
 * Only an explicit `false` leads to profile setup; a missing value counts as complete. `returnTo`
 * is passed along as a parameter, so that the destination isn't lost during setup.
 */
function pageAfterSignIn(user: User, returnTo: string | undefined): Href {
  if (user.profile_completed === false) {
    return { pathname: '/profile-setup', params: returnTo ? { returnTo } : {} };
  }
  return (returnTo ?? '/') as Href;
}

export function Login() {
  const { user, initializing } = useAuth();
  const returnTo = safeReturnTo(useLocalSearchParams().returnTo);
  if (initializing) return null;
  if (!user) return <SignInPage />;
  const page = pageAfterSignIn(user, returnTo);
  // The two are equal only if a return page was given and the profile needs no setup. In the other
  // cases, `/` or profile setup, a plain redirect is enough.
  return page === returnTo ? <ReturnTo page={page} /> : <Redirect href={page} />;
}

/** Goes back to the page that asked for the sign-in; `replace` would open a second copy. */
function ReturnTo({ page }: { page: Href }) {
  useFocusEffect(useCallback(() => router.dismissTo(page), [page]));
  return null;
}

/** Centres the form once and then keeps its top position, so that the form doesn't jump when it grows. */
function useFixedTop() {
  // The stored top is tied to the window's width. It starts with width 0, so the first layout is
  // centred by the page style; if the form then lies at 120, that becomes the top padding. A new
  // width, as after a rotation, makes the stored value invalid and centres the form again, whereas
  // a change of height alone doesn't move it.
  const { width } = useWindowDimensions();
  const [fixed, setFixed] = useState({ width: 0, top: 0 });
  return {
    top:
      fixed.width === width ? ({ justifyContent: 'flex-start', paddingTop: fixed.top } as const) : undefined,
    onLayout({ nativeEvent }: LayoutChangeEvent) {
      // Records only the first layout at each width. Storing later ones would let the form's
      // growth change its position.
      if (fixed.width !== width) setFixed({ width, top: nativeEvent.layout.y });
    },
  };
}

/** What was typed before Android ended the app; null if nothing was, undefined while the storage is being read. */
function useRestoredSignIn(): TypedSignIn | null | undefined {
  const [restored, setRestored] = useState<TypedSignIn | null>();
  useEffect(() => {
    void typedSignIn().then(setRestored);
  }, []);
  return restored;
}

function SignInPage() {
  const { ui } = useTheme();
  const { top, onLayout } = useFixedTop();
  const restored = useRestoredSignIn();
  const isFlat = isFlatWindow(useWindowDimensions());
  // The card and its hooks take the restored data as starting values, and `useState` ignores a
  // later change to its argument. The card must therefore not mount before the storage has been
  // read.
  if (restored === undefined) return null;
  return (
    <SafeAreaView style={ui.screen}>
      <ScrollView
        contentContainerStyle={[styles.page, top]}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
      >
        <View onLayout={onLayout} style={[styles.column, isFlat && styles.columns]}>
          <View style={isFlat && styles.half}>
            <LoginHead />
          </View>
          <View style={isFlat && styles.half}>
            <SignInCard restored={restored} />
          </View>
        </View>
      </ScrollView>
    </SafeAreaView>
  );
}

/**
 * Only the form of the selected tab is mounted, so the values that must survive a switch are kept
 * here.
 */
function SignInCard({ restored }: { restored: TypedSignIn | null }) {
  const copy = useCopy(loginCopy);
  const { colors } = useTheme();
  const [tab, setTab] = useState(restored?.tab ?? 'code');
  const [account, setAccount] = useState(restored?.account ?? '');
  const [password, setPassword] = useState('');
  const [choosingRegion, setChoosingRegion] = useState(false);
  // Shared by both forms and the social buttons, so that they all work from the same busy state
  // and error.
  const attempt = useAttempt();
  const options = useSignInOptions(restored);
  const codeForm = useCodeSignIn(options, attempt, restored);

  const { email, phone } = codeForm.contacts;
  const { contactKind, region } = options;
  // Also runs after the first render, writing the restored values back. The password is
  // deliberately absent from the stored data and from the dependencies.
  useEffect(() => {
    void keepTypedSignIn({ tab, way: contactKind, region: region.cc, email, phone, account });
  }, [tab, contactKind, region.cc, email, phone, account]);

  // The error is shared, so without clearing it, a refused password would still be reported above
  // the code form's button.
  const switchTab = (next: typeof tab) => {
    setTab(next);
    attempt.setError(null);
  };
  const switchToCode = () => {
    switchTab('code');
    // Carries the typed account over to the code form if it looks like an email address or a phone
    // number. Otherwise only the tab changes.
    const accountKind = contactKindOf(account);
    // If the region's calling code is listed as having no SMS, a phone number isn't carried over:
    // with "86" in the list and as `region.dial`, the code tab opens with its contact unchanged.
    if (accountKind === 'phone' && options.smsUnavailableDials.includes(region.dial)) return;
    if (accountKind) codeForm.startWith(accountKind, account);
  };

  return (
    <View style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.border }]}>
      <UnderlineTabs
        equal
        inset={0}
        tabs={[
          { key: 'code', label: copy.phoneTab },
          { key: 'password', label: copy.emailTab },
        ]}
        value={tab}
        onChange={switchTab}
        style={styles.tabs}
      />
      {tab === 'code' ? (
        <CodeSignInForm
          form={codeForm}
          options={options}
          attempt={attempt}
          onChooseRegion={() => setChoosingRegion(true)}
        />
      ) : (
        <PasswordSignInForm
          account={account}
          onChangeAccount={setAccount}
          password={password}
          onChangePassword={setPassword}
          dial={options.region.dial}
          attempt={attempt}
          onUseCode={switchToCode}
        />
      )}
      <SocialButtons options={options} attempt={attempt} />
      {tab === 'password' && (
        <PasswordLinks account={account} disabled={attempt.busy} onSignUp={switchToCode} />
      )}
      <LegalLine />
      <RegionSheet
        visible={choosingRegion}
        onClose={() => setChoosingRegion(false)}
        regions={options.regions}
        selected={options.region.cc}
        onPick={({ cc, dial }) => {
          // Only a pick changes the region; closing the sheet in another way keeps the old one.
          setChoosingRegion(false);
          codeForm.pickRegion(cc, dial);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, justifyContent: 'center', paddingHorizontal: 18, paddingVertical: 24 },
  column: { width: '100%', maxWidth: 480, alignSelf: 'center' },
  columns: { maxWidth: 900, flexDirection: 'row', gap: 24 },
  half: { flex: 1 },
  card: {
    padding: 18,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.xl,
    boxShadow: '0 6px 24px rgba(0,0,0,0.06)',
  },
  tabs: { marginBottom: 18 },
});
