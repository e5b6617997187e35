/*
 * Offers signing out and deleting the account, with one confirmation sheet whose content follows
 * `question`. Signing out takes one confirmation and deletion takes two. Both actions then run
 * through `leave`, which lets one run at a time and only while the account shown is still the
 * signed-in one.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { session } from '@/api/session/session';
import { useTranslation } from '@/i18n/translation';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { useToast } from '@/ui/notices/useToast';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useAuth } from '../AuthProvider';
import { deleteAccount } from '../accountSession';
import { useUnsentWarning } from '../useUnsentWarning';

/**
 * Null means that the sheet is closed. Deletion goes from 'delete' to 'delete-for-good'.
 */
type Question = 'sign-out' | 'delete' | 'delete-for-good';

export function LeaveAccount({ ownerId }: { ownerId: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { signOut } = useAuth();
  const toast = useToast();
  const [question, setQuestion] = useState<Question | null>(null);
  const [leaving, setLeaving] = useState(false);
  // The flag is true only while the sign-out question is open, the one sheet that shows this
  // warning.
  const unsentWarning = useUnsentWarning(ownerId, question === 'sign-out');
  // Reads the session at the moment of the call, because another account may have signed in while
  // a sheet was open or a request was running.
  const isOwner = () => session.getUserId() === ownerId;

  // `work` must not reject: `leaving` would then stay true and both buttons would remain disabled.
  // `erase` therefore has to handle its own failure.
  const leave = async (work: () => Promise<void>) => {
    if (leaving || !isOwner()) return;
    setLeaving(true);
    await work();
    setLeaving(false);
  };
  const erase = async () => {
    try {
      await deleteAccount(ownerId);
    } catch {
      // A failure is reported only to the account it concerns, not to one that has signed in
      // meanwhile.
      if (isOwner()) toast.show(t('settings.deleteAccountFailed'), 'error');
    }
  };

  const close = () => setQuestion(null);
  // The keys are the values of `Question`, so the open question selects its sheet directly. While
  // none is open, the hidden sheet gets the sign-out content, since its props need some value.
  const sheets = {
    'sign-out': {
      title: t('settings.signOutConfirm'),
      message: unsentWarning,
      confirmLabel: t('settings.signOut'),
      onConfirm: () => leave(signOut),
    },
    delete: {
      title: t('settings.deleteAccountConfirm1'),
      message: t('settings.deleteAccountNote1'),
      confirmLabel: t('settings.deleteAccountContinue'),
      // Deletes nothing yet; the same sheet goes on to the second question.
      onConfirm: () => setQuestion('delete-for-good'),
    },
    'delete-for-good': {
      title: t('settings.deleteAccountConfirm2'),
      confirmLabel: t('settings.deleteAccountFinal'),
      onConfirm: () => leave(erase),
    },
  };

  return (
    <View style={styles.actions}>
      <Touchable
        accessibilityState={{ disabled: leaving }}
        disabled={leaving}
        onPress={() => setQuestion('sign-out')}
        style={[styles.signOut, { backgroundColor: colors.surfaceHi }, leaving && styles.off]}
      >
        <Text style={[styles.signOutLabel, { color: colors.text }]}>{t('settings.signOut')}</Text>
      </Touchable>
      <Touchable
        accessibilityLabel={t('settings.deleteAccount')}
        accessibilityState={{ disabled: leaving, busy: leaving }}
        disabled={leaving}
        onPress={() => setQuestion('delete')}
        style={styles.delete}
      >
        {leaving ? (
          <Spinner />
        ) : (
          <Text style={[styles.deleteLabel, { color: colors.textDim }]}>{t('settings.deleteAccount')}</Text>
        )}
      </Touchable>
      <ConfirmSheet visible={question !== null} onClose={close} {...sheets[question ?? 'sign-out']} />
    </View>
  );
}

const styles = StyleSheet.create({
  actions: { marginTop: 40, alignItems: 'center', gap: 8 },
  signOut: {
    width: '100%',
    minHeight: 48,
    padding: 12,
    borderRadius: radius.xl,
    alignItems: 'center',
    justifyContent: 'center',
  },
  signOutLabel: { fontSize: 16, fontWeight: '500', textAlign: 'center' },
  delete: { minHeight: 44, paddingHorizontal: 12, justifyContent: 'center' },
  deleteLabel: { fontSize: 13 },
  off: { opacity: 0.45 },
});
