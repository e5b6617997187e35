/*
 * Shows a one-line banner about the user's credits, or nothing. The balance comes from a query,
 * chooseNotice picks at most one notice from it, and noticeTexts turns that into a message with an
 * optional reset time and action. The balance is read again when the allowance resets and shortly
 * after a reply ends. Only limit warnings can be closed; the key of the closed one is kept outside
 * the component and goes back into the choice.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Balance } from '@/api/endpoints/account/usage';
import { balanceQuery } from '@/cache/account/balanceQuery';
import type { UiLanguage } from '@/i18n/languages';
import { type TextKey, type Translate, useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useLargeTextLayout } from '@/ui/theme/useFontFactor';
import type { LimitWarning } from '@/usage/credits/balance';
import { formatCredits } from '@/usage/credits/creditAmounts';
import { resetLabel } from '@/usage/credits/resetLabel';
import { msUntilReset } from '@/usage/credits/untilReset';
import { useRedraw } from '@/usage/useRedraw';
import { closeWarning, useClosedWarningKey } from './closedWarning';
import { chooseNotice, type Notice } from './noticeChoice';
import { phoneCreditsText, verifyPhone } from './phoneCredits';

/**
 * A cached balance younger than a minute is used without a new request when the banner mounts.
 */
const FRESH_MS = 60_000;
/** After this time, the server has counted the credits of the reply. */
const CREDITS_COUNTED_MS = 1500;

type CreditNoticeProps = {
  userId: string;
  /** The chat is new and empty. */
  isNewChat: boolean;
  /**
   * The change from true to false is taken as the end of a reply and leads to a new balance.
   */
  busy: boolean;
};

export function CreditNotice({ userId, isNewChat, busy }: CreditNoticeProps) {
  const { t, i18n } = useTranslation();
  const { colors, scheme } = useTheme();
  // The options after the spread override those of the shared query for this banner alone. Without
  // a known reset time, `?? false` switches the timed reload off.
  const { data: balance } = useQuery({
    ...balanceQuery(userId),
    staleTime: FRESH_MS,
    // Reloads when the allowance resets, so that the notice disappears.
    refetchInterval: ({ state }) => msUntilReset(state.data?.allowance_resets_at) ?? false,
  });
  // Closing a warning changes this key, which draws the banner again and lets chooseNotice leave
  // the warning out.
  const closedKey = useClosedWarningKey();
  const hasLargeText = useLargeTextLayout();
  useRefreshAfterReply(userId, busy);
  useRedraw(60_000);

  const notice = chooseNotice(balance, { userId, isNewChat, closedKey });
  // Must stay below the hooks, because React needs the same hooks in each render, whether there is
  // a notice or not. While the balance is loading, there is no banner.
  if (!balance || !notice) return null;
  const { message, reset, action } = noticeTexts(notice, balance, t, i18n.language);
  // Null means that the notice can't be closed. It also controls the close button and the narrower
  // padding beside it.
  const closeKey = notice.kind === 'limit' ? notice.closeKey : null;
  // With large fonts there is no room for a button, so the whole line can be tapped.
  const hidesAction = hasLargeText && notice.kind !== 'phone';
  // The main area and the close button are siblings, so a tap on the cross doesn't open a page as
  // well. An action hidden for lack of room is still read to screen readers, as they would
  // otherwise not learn what a tap does. A phone notice starts the verification, and all others
  // open the usage page.
  return (
    <View
      style={[
        styles.banner,
        closeKey !== null && styles.closable,
        {
          backgroundColor: colors.bg,
          borderColor: scheme === 'dark' ? 'rgba(255,255,255,0.12)' : 'rgba(0,0,0,0.1)',
        },
      ]}
    >
      <Touchable
        onPress={() => (notice.kind === 'phone' ? verifyPhone() : pushPage('/usage'))}
        style={styles.main}
      >
        {!(notice.kind === 'phone' && notice.quiet) && (
          <Ionicons name="information-circle-outline" size={18} color={colors.textDim} />
        )}
        <View style={styles.texts}>
          <View style={styles.parts}>
            <Text style={[styles.text, styles.part, { color: colors.text }]}>{message}</Text>
            {!!reset && (
              <View style={styles.reset}>
                <Text aria-hidden style={[styles.text, styles.dot, { color: colors.textDim }]}>
                  ·
                </Text>
                <Text style={[styles.text, styles.resetText, { color: colors.textDim }]}>{reset}</Text>
              </View>
            )}
          </View>
        </View>
        {!!action &&
          (hidesAction ? (
            <ScreenReaderText>{action}</ScreenReaderText>
          ) : (
            <Text style={[styles.action, { color: colors.selected }]}>{action}</Text>
          ))}
      </Touchable>
      {closeKey !== null && (
        <Touchable
          hitSlop={6}
          accessibilityLabel={t('common.close')}
          onPress={() => closeWarning(closeKey)}
          style={styles.close}
        >
          <Ionicons name="close" size={17} color={colors.textDim} />
        </Touchable>
      )}
    </View>
  );
}

/**
 * Reloads the balance after a reply. The ref holds `busy` from the effect's previous run, so only
 * a change from true to false counts; mounting while idle does nothing.
 */
function useRefreshAfterReply(userId: string, busy: boolean) {
  const client = useQueryClient();
  const wasBusy = useRef(busy);
  useEffect(() => {
    const hasEnded = wasBusy.current && !busy;
    // Has to be updated before the early return, or the start of a reply would never be recorded
    // and its end would go unnoticed.
    wasBusy.current = busy;
    if (!hasEnded) return;
    const timer = setTimeout(
      () => void client.invalidateQueries({ queryKey: balanceQuery(userId).queryKey, exact: true }),
      CREDITS_COUNTED_MS,
    );
    // If a new reply starts before the delay is over, the pending reload is dropped, and the end
    // of that reply schedules another. Unmounting cancels it, too.
    return () => clearTimeout(timer);
  }, [client, userId, busy]);
}

/**
 * The type demands a text for each kind and period, so a new one in LimitWarning fails to compile
 * until it is added here.
 */
const LIMIT_TEXTS: Readonly<Record<LimitWarning['kind'], Record<LimitWarning['period'], TextKey>>> = {
  used: { week: 'billing.limitUsedWeek', month: 'billing.limitUsedPeriod' },
  extra: { week: 'billing.limitUsingExtra', month: 'billing.limitUsingExtraPeriod' },
  reached: { week: 'billing.limitReachedWeek', month: 'billing.limitReachedPeriod' },
};

type NoticeTexts = { message: string; reset?: string; action?: string };

/**
 * There is no default case, so under strict null checks a new kind of notice is a type error here
 * instead of an empty banner. A "low" notice has neither a reset time nor an action, yet it can
 * still be tapped.
 */
function noticeTexts(notice: Notice, balance: Balance, t: Translate, language: UiLanguage): NoticeTexts {
  switch (notice.kind) {
    case 'plan':
      return { message: t('billing.paywallTitle'), action: t('billing.viewUsage') };
    case 'phone':
      return { message: phoneCreditsText(balance, t, language), action: t('billing.verifyPhoneAction') };
    case 'out':
      return { message: t('billing.outOfCredits'), reset: resetLabel(notice.resetsAt, t, language) };
    case 'low':
      return {
        message: t('billing.lowCreditsLeft', { n: formatCredits(notice.remaining, language, notice.unit) }),
      };
    case 'limit': {
      const { warning } = notice;
      // Only warnings of kind "used" carry a percentage. The 0 merely fills the parameter for the
      // other kinds.
      const pct = warning.kind === 'used' ? warning.pct : 0;
      return {
        message: t(LIMIT_TEXTS[warning.kind][warning.period], { pct }),
        reset: resetLabel(warning.resetsAt, t, language),
        action: t('billing.viewUsage'),
      };
    }
  }
}

/**
 * Shared by three styles that must shift by the same distance. `parts` moves 14 to the left and
 * `part` 14 back, so the message starts at 0. The reset text begins with a dot 14 wide. On the
 * message's line, the dot separates the two; if the reset text wraps, its dot lies between -14 and
 * 0, where the `overflow` of `texts` cuts it off, and the words line up with the message.
 */
const DOT_WIDTH = 14;

/**
 * `closable` reduces the right padding from 13 to 4, because the close button, 34 wide around an
 * icon of 17, brings its own space. It must follow `banner` in the style list to take effect.
 */
const styles = StyleSheet.create({
  banner: {
    minHeight: 42,
    flexDirection: 'row',
    alignItems: 'center',
    marginHorizontal: 2,
    marginBottom: 8,
    paddingHorizontal: 13,
    borderRadius: 16,
    borderWidth: 2 * StyleSheet.hairlineWidth,
  },
  closable: { paddingRight: 4 },
  main: { flex: 1, minHeight: 42, flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: 6 },
  texts: { flex: 1, minWidth: 0, overflow: 'hidden' },
  // Hides the separator dot at the start of a wrapped line.
  parts: { flexDirection: 'row', flexWrap: 'wrap', marginLeft: -DOT_WIDTH },
  part: { marginLeft: DOT_WIDTH },
  reset: { maxWidth: '100%', flexDirection: 'row' },
  dot: { width: DOT_WIDTH, textAlign: 'center' },
  resetText: { flexShrink: 1 },
  text: { fontSize: 14, lineHeight: 20 },
  action: { maxWidth: '36%', fontSize: 14, lineHeight: 20, fontWeight: '600', textAlign: 'right' },
  close: { width: 34, height: 34, alignItems: 'center', justifyContent: 'center' },
});
