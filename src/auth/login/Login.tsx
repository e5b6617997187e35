import { type Href, Redirect, router, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import type { User } from '@/api/session/session';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useAuth } from '../AuthProvider';
import { isValidEmail, safeReturnTo } from '../signInRules';
import { CodeSignInForm } from './CodeSignInForm';
import { LoginHead } from './LoginHead';
import { loginCopy } from './loginCopy';
import { loginStyles } from './loginStyles';
import { PasswordSignInForm } from './PasswordSignInForm';
import { RegionSheet } from './RegionSheet';
import { SocialButtons } from './SocialButtons';
import { codeWayOf } from './typedAccount';
import { useAttempt } from './useAttempt';
import { useCodeSignIn } from './useCodeSignIn';
import { useSignInWays } from './useSignInWays';

/** Where a signed-in user goes on: new ones have a name to choose first. */
function wayOn(user: User, returnTo: string | undefined): Href {
  if (user.profile_completed === false) {
    return { pathname: '/profile-setup', params: returnTo ? { returnTo } : {} };
  }
  return (returnTo ?? '/') as Href;
}

export function Login() {
  const { user } = useAuth();
  const returnTo = safeReturnTo(useLocalSearchParams().returnTo);
  return user ? <Redirect href={wayOn(user, returnTo)} /> : <SignInPage />;
}

function SignInPage() {
  const { ui } = useTheme();
  return (
    <SafeAreaView style={ui.screen}>
      <ScrollView
        contentContainerStyle={styles.page}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
      >
        <View style={styles.column}>
          <LoginHead />
          <SignInCard />
        </View>
      </ScrollView>
    </SafeAreaView>
  );
}

function SignInCard() {
  const { colors } = useTheme();
  const [tab, setTab] = useState<'code' | 'password'>('code');
  const [account, setAccount] = useState('');
  const [choosingRegion, setChoosingRegion] = useState(false);
  const attempt = useAttempt();
  const ways = useSignInWays();
  const codeForm = useCodeSignIn(ways, attempt);

  const open = (next: typeof tab) => {
    setTab(next);
    attempt.setError(null);
  };
  const goOnWithCode = () => {
    open('code');
    const way = codeWayOf(account);
    if (way === 'phone' && ways.silentDials.includes(ways.region.dial)) return;
    if (way) codeForm.startWith(way, account);
  };

  return (
    <View style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.border }]}>
      <Tabs value={tab} onChange={open} />
      {tab === 'code' ? (
        <CodeSignInForm
          form={codeForm}
          ways={ways}
          attempt={attempt}
          onChooseRegion={() => setChoosingRegion(true)}
        />
      ) : (
        <PasswordSignInForm
          account={account}
          onChangeAccount={setAccount}
          dial={ways.region.dial}
          attempt={attempt}
          onUseCode={goOnWithCode}
        />
      )}
      <SocialButtons ways={ways} attempt={attempt} />
      {tab === 'password' && (
        <PasswordLinks account={account} disabled={attempt.busy} onSignUp={goOnWithCode} />
      )}
      <LegalLine />
      <RegionSheet
        visible={choosingRegion}
        onClose={() => setChoosingRegion(false)}
        regions={ways.regions}
        selected={ways.region.cc}
        onPick={({ cc, dial }) => {
          setChoosingRegion(false);
          codeForm.pickRegion(cc, dial);
        }}
      />
    </View>
  );
}

type TabsProps = { value: 'code' | 'password'; onChange: (tab: 'code' | 'password') => void };

function Tabs({ value, onChange }: TabsProps) {
  const copy = useCopy(loginCopy);
  const { colors } = useTheme();
  const tabs = [
    { key: 'code', label: copy.phoneTab },
    { key: 'password', label: copy.emailTab },
  ] as const;
  return (
    <View accessibilityRole="tablist" style={styles.tabs}>
      {tabs.map(({ key, label }) => {
        const selected = key === value;
        return (
          <Touchable
            key={key}
            accessibilityRole="tab"
            accessibilityState={{ selected }}
            onPress={() => onChange(key)}
            style={styles.tab}
          >
            <Text
              style={[
                styles.tabText,
                { color: selected ? colors.text : colors.textDim, fontWeight: selected ? '700' : '500' },
              ]}
            >
              {label}
            </Text>
            <View style={[styles.underline, selected && { backgroundColor: colors.accent }]} />
          </Touchable>
        );
      })}
    </View>
  );
}

type PasswordLinksProps = { account: string; disabled: boolean; onSignUp: () => void };

function PasswordLinks({ account, disabled, onSignUp }: PasswordLinksProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const look = loginStyles(colors);
  const recover = () => {
    const email = account.trim();
    router.push({ pathname: '/forgot-password', params: isValidEmail(email) ? { email } : {} });
  };
  return (
    <View style={styles.links}>
      <Touchable disabled={disabled} onPress={onSignUp} style={look.link}>
        <Text style={look.linkText}>{t('auth.noAccountRegister')}</Text>
      </Touchable>
      <Touchable disabled={disabled} onPress={recover} style={look.link}>
        <Text style={look.linkText}>{t('auth.forgotPassword')}</Text>
      </Touchable>
    </View>
  );
}

function LegalLine() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const link = (label: string, href: Href) => (
    <Text
      accessibilityRole="link"
      onPress={() => router.push(href)}
      style={{ color: colors.textDim, textDecorationLine: 'underline' }}
    >
      {label}
    </Text>
  );
  return (
    <Text style={[styles.legal, { color: colors.textFaint }]}>
      {t('auth.agreePrefix')}
      {link(t('auth.agreeTerms'), '/legal?doc=terms')}
      {t('auth.agreeAnd')}
      {link(t('auth.agreePrivacy'), '/legal?doc=privacy')}
    </Text>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, justifyContent: 'center', paddingHorizontal: 18, paddingVertical: 24 },
  column: { width: '100%', maxWidth: 480, alignSelf: 'center' },
  card: {
    padding: 18,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.xl,
    boxShadow: '0 6px 24px rgba(0,0,0,0.06)',
  },
  tabs: { flexDirection: 'row', marginBottom: 18 },
  tab: { flex: 1, minHeight: 44, alignItems: 'center', justifyContent: 'center', gap: 6 },
  tabText: { fontSize: 16, textAlign: 'center' },
  underline: { width: 28, height: 2, borderRadius: 1 },
  links: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 16 },
  legal: { marginTop: 8, fontSize: 11, lineHeight: 17, textAlign: 'center' },
});
