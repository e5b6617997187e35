/*
 * Shows an operator a short list of facts about another account, with a button that opens its
 * usage. The outer component waits for both user ids; the inner one checks the viewer's right,
 * loads the brief and has accountFactRows turn it into rows. Without the right or the brief,
 * nothing is drawn, so loading and failure leave no trace on the surrounding page.
 */
import { useQuery } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { useAuth } from '@/auth/AuthProvider';
import { useTranslation } from '@/i18n/translation';
import { copyText } from '@/platform/system/clipboard';
import { AccountButton } from '@/ui/controls/AccountButton';
import { Touchable } from '@/ui/controls/Touchable';
import { useToast } from '@/ui/notices/useToast';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { accountFactRows, type FactRow } from './accountFactRows';
import { useMayViewUsage } from './adminCapabilities';

type AdminAccountFactsProps = { userId: string; onOpenUsage: (userId: string) => void };

/** Shown only to the service's operators. */
export function AdminAccountFacts(props: AdminAccountFactsProps) {
  const viewerId = useAuth().user?.id;
  // FactsFor is a component of its own so that its hooks, and with them the request, run only once
  // both ids are there.
  return viewerId && props.userId ? <FactsFor viewerId={viewerId} {...props} /> : null;
}

function FactsFor({ viewerId, userId, onOpenUsage }: AdminAccountFactsProps & { viewerId: string }) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const mayView = useMayViewUsage(viewerId);
  // The viewer is part of the key, so a brief loaded for one operator isn't taken from the cache
  // for another. A failed request isn't repeated; the card just stays away.
  const { data: brief } = useQuery({
    queryKey: ['admin-user-brief', viewerId, userId],
    // The account looked at comes first, the viewer second. Both are plain strings, so the
    // compiler wouldn't notice a swap.
    queryFn: ({ signal }) => api.adminUserBrief(userId, viewerId, signal),
    enabled: mayView,
    retry: false,
  });
  // `enabled` only stops requests: a disabled query still returns cached data. The right must
  // therefore be checked here as well.
  if (!mayView || !brief) return null;
  // The usage button prefers the id in the brief and falls back to the one passed in.
  return (
    <View
      role="group"
      aria-label={t('friendProfile.account')}
      style={[styles.card, { borderTopColor: colors.border }]}
    >
      <Text style={[styles.caption, { color: colors.textDim }]}>
        {[t('friendProfile.account'), t('friendProfile.adminOnly')].join(' · ')}
      </Text>
      {accountFactRows(brief, t, i18n.language).map((row) => (
        <Fact key={row.label} {...row} />
      ))}
      {!!brief.free_credit_hold && (
        <Text style={[styles.text, { color: colors.danger }]}>{t('friendProfile.hold')}</Text>
      )}
      <AccountButton
        secondary
        label={t('friendProfile.openUsage')}
        onPress={() => onOpenUsage(brief.user_id ?? userId)}
        style={[styles.button, { borderColor: colors.borderHi }]}
      />
    </View>
  );
}

/**
 * A value can either be selected by hand or, with canCopy, be copied by pressing the whole row;
 * the text isn't selectable then. The toast appears only after copying has succeeded, and a
 * failure is ignored.
 */
function Fact({ label, value, canCopy }: FactRow) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const toast = useToast();
  const texts = (
    <>
      <Text style={[styles.text, styles.label, { color: colors.textDim }]}>{label}</Text>
      <Text selectable={!canCopy} style={[styles.text, styles.value, { color: colors.text }]}>
        {value}
      </Text>
    </>
  );
  if (!canCopy) return <View style={styles.row}>{texts}</View>;
  return (
    <Touchable
      onPress={() =>
        copyText(value).then(
          () => toast.info(t('friendProfile.copied')),
          () => {},
        )
      }
      style={styles.row}
    >
      {texts}
      <ScreenReaderText>{t('friendProfile.copy')}</ScreenReaderText>
    </Touchable>
  );
}

/**
 * The fixed label width lines the values up in a column, and a long value wraps within the
 * remaining space.
 */
const styles = StyleSheet.create({
  card: {
    alignSelf: 'stretch',
    gap: space.xs,
    paddingTop: space.lg,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  caption: { marginBottom: space.xs, fontSize: 12, lineHeight: 16 },
  row: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: space.md },
  label: { width: 64 },
  value: { flex: 1 },
  text: { fontSize: 14, lineHeight: 20 },
  button: { marginTop: space.md, borderWidth: StyleSheet.hairlineWidth, backgroundColor: 'transparent' },
});
