/*
 * Shows the signed-in user's invitation page: the offer, the link with its buttons, the rules, the
 * counts and the people invited so far. One query for the referral overview feeds all of it, and
 * the parts below only format what they are given. Copying and sharing are left to useInviteLink,
 * and each invited person is drawn by InviteeRow.
 */
import { useQuery } from '@tanstack/react-query';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { groupedCount } from '@/i18n/numbers';
import { useTranslation } from '@/i18n/translation';
import { useRefetchOnFocus } from '@/navigation/useRefetchOnFocus';
import { AccountButton } from '@/ui/controls/AccountButton';
import { Ionicons } from '@/ui/icons/Ionicons';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SettingsGroup, SettingsLabel, SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { pageCard } from '@/ui/theme/themeStyles';
import { InviteeRow } from './InviteeRow';
import { type ReferralOverview, referralQuery } from './referral';
import { useInviteLink } from './useInviteLink';

/**
 * SignedInPage hands over the user, whose id is also the `key` of the content. If the account
 * changes, React discards the old content with its state, such as a running copy or share, instead
 * of reusing it for the new user.
 */
export function InviteScreen() {
  const { t } = useTranslation();
  return (
    <SignedInPage>
      {({ id }) => (
        <SettingsScreen title={t('invite.title')}>
          <Invites key={id} ownerId={id} />
        </SettingsScreen>
      )}
    </SignedInPage>
  );
}

/**
 * Data takes precedence over the query's status: once an overview is loaded, it stays on screen
 * while it is refetched, even if that fails. QueryFeedback appears only as long as there is
 * nothing to show.
 */
function Invites({ ownerId }: { ownerId: string }) {
  const query = useQuery(referralQuery(ownerId));
  // Asks for new figures when the user returns to the page, since they change on the server as
  // invited people join.
  useRefetchOnFocus(referralQuery(ownerId).queryKey);
  return (
    <ScrollView contentContainerStyle={settingsLayout.body}>
      {query.data ? (
        <Overview overview={query.data} ownerId={ownerId} />
      ) : (
        <View style={settingsLayout.inset}>
          <QueryFeedback query={query} />
        </View>
      )}
    </ScrollView>
  );
}

function Overview({ overview, ownerId }: { overview: ReferralOverview; ownerId: string }) {
  const { t } = useTranslation();
  // The server may leave out a number or send null, which is shown as 0.
  const formatCount = (value: number | null | undefined) => groupedCount(value ?? 0);
  // Formatted once, so that the headline, the rules and the shared message all name the reward in
  // the same way.
  const credits = formatCount(overview.reward_credits);
  const invitees = overview.invitees ?? [];
  // The order matters, since each rule is numbered by its position. The texts also serve as React
  // keys below, so no two of them may be equal.
  const rules = [
    t('invite.rule1'),
    t('invite.rule2'),
    t('invite.rule3', { credits, cap: formatCount(overview.monthly_cap) }),
  ];
  return (
    <>
      <Offer credits={credits} />
      <Link url={overview.url ?? ''} credits={credits} ownerId={ownerId} />

      <SettingsLabel>{t('invite.rulesTitle')}</SettingsLabel>
      <SettingsGroup padded style={styles.rules}>
        {rules.map((rule, index) => (
          <Rule key={rule} number={index + 1} text={rule} />
        ))}
      </SettingsGroup>

      <View style={styles.counts}>
        <Count value={formatCount(overview.invited)} label={t('invite.statInvited')} />
        <Count value={formatCount(overview.rewarded)} label={t('invite.statRewarded')} />
        <Count value={formatCount(overview.credits_earned)} label={t('invite.statEarned')} />
      </View>
      <SettingsNote>
        {t('invite.remaining', { remaining: formatCount(overview.remaining_this_month) })}
      </SettingsNote>

      <SettingsLabel>{t('invite.listTitle')}</SettingsLabel>
      {invitees.length > 0 ? (
        <SettingsGroup>
          {invitees.map((invitee, index) => (
            // Two people without a name who joined on the same day differ only by their index.
            // biome-ignore lint/suspicious/noArrayIndexKey: the rows keep no state
            <InviteeRow key={index} invitee={invitee} last={index === invitees.length - 1} />
          ))}
        </SettingsGroup>
      ) : (
        <SettingsGroup>
          <EmptyNote text={t('invite.empty')} />
        </SettingsGroup>
      )}
    </>
  );
}

/**
 * `credits` is already formatted text and goes into the headline and the subtitle unchanged.
 */
function Offer({ credits }: { credits: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // The headline is marked as a header of level 2, so that screen readers can jump to it.
  return (
    <View style={styles.offer}>
      <View style={[styles.disc, { backgroundColor: colors.accentSoft }]}>
        <Ionicons name="gift-outline" size={26} color={colors.text} />
      </View>
      <Text accessibilityRole="header" aria-level={2} style={[styles.headline, { color: colors.text }]}>
        {t('invite.headline', { credits })}
      </Text>
      <Text style={[styles.subtitle, { color: colors.textDim }]}>{t('invite.subtitle', { credits })}</Text>
    </View>
  );
}

type LinkProps = { url: string; credits: string; ownerId: string };

/**
 * Both buttons share one `busy` flag, so neither can be pressed while the other's action is
 * running.
 */
function Link({ url, credits, ownerId }: LinkProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { busy, copy, share } = useInviteLink({ url, credits, ownerId });
  // Only the text on screen loses the scheme at the front of the address, to save room on its
  // single line. The hook gets the full `url`, so a copied or shared link stays complete.
  return (
    <>
      <SettingsGroup padded>
        <Text selectable numberOfLines={1} style={[styles.link, { color: colors.text }]}>
          {url.replace(/^https?:\/\//i, '')}
        </Text>
      </SettingsGroup>
      <View style={styles.buttons}>
        <AccountButton
          secondary
          label={t('share.copyLink')}
          disabled={busy}
          onPress={copy}
          style={[styles.button, { backgroundColor: pageSurfaces(colors).card }]}
        />
        <AccountButton label={t('invite.share')} disabled={busy} onPress={share} style={styles.button} />
      </View>
    </>
  );
}

/**
 * The number is an element of its own beside the text, so the wrapped lines of a long rule align
 * with its first line and don't run below the number.
 */
function Rule({ number, text }: { number: number; text: string }) {
  const { colors } = useTheme();
  return (
    <View style={styles.rule}>
      <View style={[styles.number, { backgroundColor: colors.accentSoft }]}>
        <Text style={[styles.digit, { color: colors.text }]}>{number}</Text>
      </View>
      <Text style={[styles.ruleText, { color: colors.text }]}>{text}</Text>
    </View>
  );
}

/**
 * Three of these share a row in equal widths. A long figure is kept on one line and its font
 * shrinks to fit, which needs `numberOfLines` beside `adjustsFontSizeToFit`; the label may wrap
 * instead.
 */
function Count({ value, label }: { value: string; label: string }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.count, pageCard(colors)]}>
      <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.value, { color: colors.text }]}>
        {value}
      </Text>
      <Text style={[styles.countLabel, { color: colors.textDim }]}>{label}</Text>
    </View>
  );
}

/**
 * Some values belong together. A circle's radius is half its side, as in 28 for 56 and 11 for 22.
 * The buttons have a minimum width of 47%, so two fit side by side if the gap takes no more than
 * the remaining 6%; otherwise the second wraps, and `flexGrow` lets each fill its line. `minWidth:
 * 0` allows a count to become narrower than its content.
 */
const styles = StyleSheet.create({
  offer: { alignItems: 'center', gap: space.sm, paddingTop: space.md, paddingBottom: space.xl },
  disc: { width: 56, height: 56, borderRadius: 28, alignItems: 'center', justifyContent: 'center' },
  headline: { marginTop: space.xs, fontSize: 20, lineHeight: 27, fontWeight: '600', textAlign: 'center' },
  subtitle: { maxWidth: 440, fontSize: 14, lineHeight: 20, textAlign: 'center' },
  link: { fontSize: 15, lineHeight: 21 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: space.md, marginTop: space.md },
  button: { flexGrow: 1, minWidth: '47%', width: 'auto', paddingHorizontal: space.sm },
  rules: { gap: space.md },
  rule: { flexDirection: 'row', gap: space.md },
  number: { width: 22, height: 22, borderRadius: 11, alignItems: 'center', justifyContent: 'center' },
  digit: { fontSize: 12, lineHeight: 16, fontWeight: '600' },
  ruleText: { flex: 1, fontSize: 15, lineHeight: 22 },
  counts: { flexDirection: 'row', gap: space.sm, marginTop: space.xl },
  count: {
    flex: 1,
    minWidth: 0,
    alignItems: 'center',
    gap: 2,
    paddingHorizontal: space.xs,
    paddingVertical: space.md,
    borderRadius: radius.xl,
  },
  value: { fontSize: 20, lineHeight: 27, fontWeight: '600', fontVariant: ['tabular-nums'] },
  countLabel: { fontSize: 12, lineHeight: 16, textAlign: 'center' },
});
