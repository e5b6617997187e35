import { StyleSheet, View } from 'react-native';
import { ComputerDock, DockButton, DockPill, KeyboardFab } from '@/computers/page-chrome/ComputerDock';
import { useTranslation } from '@/i18n/translation';
import { AssistantWords } from '@/render/AssistantWords';
import { Touchable } from '@/ui/controls/Touchable';
import { floatingLook } from '@/ui/header/headerDisc';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { BrowserSession } from './browserSession';
import { derivePage } from './pageState';

/** In a mini app's browser: what the assistant asks the user to do, with a button to continue. */
export function HandoffDock({ session }: { session: BrowserSession }) {
  const { state, commands, input } = session;
  const { t } = useTranslation();
  const canSend = state.use((now) => derivePage(now).canSend);
  const isTyping = state.use((now) => now.isTyping);
  const showsHandoffNote = state.use((now) => derivePage(now).showsHandoffNote);
  const isPending = state.use(({ page }) => page.handoff_pending === true);
  const isDisabled = state.use(({ page, isCompleting }) => isCompleting || !page.handoff_id);
  if (!canSend || isTyping) return null;
  const complete = () => void commands.completeHandoff();
  return (
    <ComputerDock stacked keyboard={<KeyboardFab onPress={input.openTyping} />}>
      {showsHandoffNote ? (
        <HandoffCard session={session} disabled={isDisabled} onDone={complete} />
      ) : (
        isPending && (
          <DockPill
            tone="attention"
            label={t('browser.needYou')}
            actionLabel={t('browser.handoffDone')}
            actionDisabled={isDisabled}
            onAction={complete}
          />
        )
      )}
    </ComputerDock>
  );
}

type HandoffCardProps = { session: BrowserSession; disabled: boolean; onDone: () => void };

function HandoffCard({ session, disabled, onDone }: HandoffCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const reason = session.state.use(({ page }) => page.reason);
  return (
    <View style={[styles.card, floatingLook(colors)]}>
      <View style={styles.head}>
        <Text accessibilityRole="header" numberOfLines={1} style={[styles.title, { color: colors.text }]}>
          {t('browser.needYou')}
        </Text>
        <DockButton label={t('browser.handoffDone')} disabled={disabled} onPress={onDone} />
        <Touchable
          accessibilityLabel={t('common.close')}
          hitSlop={8}
          onPress={session.commands.dismissHandoff}
          style={styles.close}
        >
          <Ionicons name="close" size={18} color={colors.textDim} />
        </Touchable>
      </View>
      {reason ? (
        <AssistantWords numberOfLines={3} accessibilityLiveRegion="polite">
          {reason}
        </AssistantWords>
      ) : (
        <Text
          numberOfLines={3}
          accessibilityLiveRegion="polite"
          style={[styles.reason, { color: colors.textDim }]}
        >
          {t('browser.needYouHint')}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    alignSelf: 'stretch',
    gap: space.xs,
    borderRadius: radius.lg,
    paddingVertical: space.md,
    paddingLeft: space.lg,
    paddingRight: space.sm,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  title: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '600' },
  close: { width: 32, height: 32, alignItems: 'center', justifyContent: 'center' },
  reason: { fontSize: 14, lineHeight: 20, paddingRight: space.sm },
});
