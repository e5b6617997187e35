/*
 * Draws the top of the sign-in page: the logo, the app's name in the current language, a headline
 * and, for invited users, a line about the invitation. The invitation is read asynchronously after
 * mounting, so the heading appears at once and the line is added when the result arrives.
 */
import { Image } from 'expo-image';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { appName } from '@/i18n/productNames';
import { useTranslation } from '@/i18n/translation';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import brandMark from '../../../assets/icon.png';
import { type PendingReferral, pendingReferral } from '../pendingReferral';

export function LoginHead() {
  const { t, i18n } = useTranslation();
  const { colors, scheme } = useTheme();
  // Undefined both while the referral is being read and when there is none, and in either case no
  // line is drawn. With an inviter's name the text mentions it; a referral without a name gets the
  // general text.
  const [invitation, setInvitation] = useState<PendingReferral>();
  useEffect(() => {
    // The page can close before the read ends, for example when the sign-in succeeds. The flag
    // then drops the late result.
    let isMounted = true;
    void pendingReferral().then((referral) => {
      if (isMounted) setInvitation(referral);
    });
    return () => {
      isMounted = false;
    };
  }, []);

  return (
    <View style={styles.head}>
      <View style={styles.brand}>
        <Image
          source={brandMark}
          accessible={false}
          accessibilityLabel=""
          style={[styles.mark, { borderColor: scheme === 'dark' ? colors.borderHi : 'transparent' }]}
        />
        <Text style={[styles.name, { color: colors.text }]}>{appName(i18n.language)}</Text>
      </View>
      <Text accessibilityRole="header" style={[styles.hero, { color: colors.text }]}>
        {t('auth.loginHeroTitle')}
      </Text>
      {invitation && (
        <Text style={[styles.invitation, { color: colors.textDim }]}>
          {invitation.inviter
            ? t('invite.landingHintNamed', { name: invitation.inviter })
            : t('invite.landingHint')}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { marginBottom: 24 },
  brand: { flexDirection: 'row', alignItems: 'center', gap: 10, marginBottom: 20 },
  // The logo's background hardly differs from a dark page, so it has a border.
  mark: { width: 34, height: 34, borderRadius: 10, borderWidth: 1, backgroundColor: '#15151a' },
  name: { fontSize: 17, fontWeight: '800' },
  hero: { maxWidth: 390, fontSize: 28, lineHeight: 36, fontWeight: '800' },
  invitation: { marginTop: 12, maxWidth: 390, fontSize: 15, lineHeight: 21 },
});
