/*
 * Shows a captcha page in a modal card while useHumanChallenge has a challenge. The challenge's
 * phase decides what the card holds: a spinner over the page while it loads, an error text with a
 * retry button after a failure, and no page at all if it is unreachable. Events and messages of
 * the page go straight to the hook. Closing or cancelling ends the challenge through `finish`,
 * with a code that authErrors.ts has a text for.
 */
import { useRef } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { config } from '@/config';
import { useTranslation } from '@/i18n/translation';
import { LockedWebView } from '@/platform/pages/LockedWebView';
import { openSystemLink } from '@/platform/system/systemLinks';
import { PillButton } from '@/ui/controls/PillButton';
import { Spinner } from '@/ui/controls/Spinner';
import { useSheetFrame } from '@/ui/layout/sheetFrame';
import {
  CARD_MAX_WIDTH,
  CARD_ORIENTATIONS,
  useFloatingCard,
  useFloatingCardWidth,
} from '@/ui/sheets/floatingCard';
import { SheetHeading } from '@/ui/sheets/SheetHeading';
import { StableModal } from '@/ui/sheets/StableModal';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { whereToOpen } from './humanCheckPage';
import { useHumanChallenge } from './useHumanChallenge';

/**
 * Used by the card's style and by the calculation of `compact`, which have to agree.
 */
const PADDING = 20;
/** The size of the captcha, in points. Narrow windows get a compact one, which is higher. */
const WIDGET_WIDTH = 300;
/**
 * These are minimum heights. A larger challenge.height wins: 440 makes the widget 440 high, while
 * 100 leaves a compact one at 150.
 */
const WIDGET_HEIGHT = { normal: 72, compact: 150 };

/**
 * Defined outside the component, so that each render passes the same object.
 */
const PAGE_RIGHTS = { storage: true, cookiesOfOtherSites: true, autoplay: true };

/**
 * Shows a captcha before a code is sent. The app's root has one host; a full-screen modal needs its own
 * (`nested`), because the root's sheet would open behind the modal.
 */
export function HumanCheckHost({ nested = false }: { nested?: boolean }) {
  const { t } = useTranslation();
  const { colors, scheme } = useTheme();
  const frame = useSheetFrame(CARD_MAX_WIDTH);
  // The padding is lost on both sides. A card of 320 leaves 280, which is less than 300, so the
  // captcha is compact; from 340 on the normal one fits.
  const compact = useFloatingCardWidth(frame) - 2 * PADDING < WIDGET_WIDTH;
  const look = { scheme, surface: colors.surface, compact };
  const { challenge, finish, retry, onLoad, onUnreachable, onMessage } = useHumanChallenge(
    nested ? 'screen' : 'root',
    look,
  );
  const visible = challenge !== null;
  const isUnreachable = challenge?.phase === 'unreachable';
  const card = useFloatingCard(frame, visible, { followsKeyboard: false });
  // A ref is enough, because nothing drawn depends on it and `close` has to read the latest value.
  // onDismiss resets it for the next challenge.
  const hasAppeared = useRef(false);

  // Answers a request of the system to close, such as Android's back button. The cancel button
  // calls `finish` itself, because a press on it proves that the card was visible.
  const close = () => {
    // A dialog that the system closed before it appeared wasn't cancelled by the user.
    const code = hasAppeared.current ? 'human_check_cancelled' : 'human_check_unavailable';
    finish({ code });
  };
  // Tells the web view whether it may open an address itself. Only 'here' stays in the card;
  // 'browser' goes to the system, and 'nowhere' is dropped without a sign.
  const mayOpen = (address: string) => {
    const place = whereToOpen(address, challenge?.url ?? '', config.humanCheckOrigin);
    // Not awaited, because the web view needs its answer at once. If the system can't open the
    // link, the card stays as it is.
    if (place === 'browser') openSystemLink(address).catch(() => {});
    return place === 'here';
  };

  // The attempt number is the key of the web view, so a new number mounts a fresh page. The
  // spinner covers the page and doesn't replace it, because only a mounted page can load and
  // report back. After 'failed' the page stays above the retry button.
  return (
    <StableModal
      visible={visible}
      transparent
      animationType="fade"
      supportedOrientations={CARD_ORIENTATIONS}
      onShow={() => {
        hasAppeared.current = true;
      }}
      onDismiss={() => {
        hasAppeared.current = false;
      }}
      onRequestClose={close}
    >
      <View style={[styles.holder, frame.holder, { backgroundColor: colors.scrim }]}>
        <Animated.View accessibilityViewIsModal style={[card, styles.card]}>
          <SheetHeading style={[styles.title, { color: colors.text }]}>{t('humanCheck.title')}</SheetHeading>
          <Text style={[styles.hint, { color: colors.textDim }]}>{t('humanCheck.hint')}</Text>
          {challenge && !isUnreachable && (
            <View
              style={[
                styles.widget,
                { height: Math.max(WIDGET_HEIGHT[compact ? 'compact' : 'normal'], challenge.height) },
              ]}
            >
              <LockedWebView
                key={challenge.attempt}
                url={challenge.url}
                rights={PAGE_RIGHTS}
                mayOpen={mayOpen}
                onMessage={onMessage}
                onLoad={onLoad}
                onError={onUnreachable}
                style={[styles.page, { backgroundColor: colors.surface }]}
              />
              {challenge.phase === 'loading' && (
                <View style={[styles.loading, { backgroundColor: colors.surface }]}>
                  <Spinner />
                </View>
              )}
            </View>
          )}
          {(challenge?.phase === 'failed' || isUnreachable) && (
            <>
              <Text accessibilityLiveRegion="polite" style={[styles.failure, { color: colors.danger }]}>
                {t('humanCheck.failed')}
              </Text>
              <PillButton primary label={t('humanCheck.retry')} onPress={retry} style={styles.action} />
            </>
          )}
          <PillButton
            label={t('common.cancel')}
            onPress={() => finish({ code: 'human_check_cancelled' })}
            style={styles.action}
          />
        </Animated.View>
      </View>
    </StableModal>
  );
}

/**
 * `overflow` clips the web view to the rounded corners of the widget. `loading` is laid over the
 * page, so the card keeps its height when the spinner goes.
 */
const styles = StyleSheet.create({
  holder: { flex: 1, justifyContent: 'flex-end' },
  card: { paddingTop: 22, paddingHorizontal: PADDING, paddingBottom: 16 },
  title: { fontSize: 17, lineHeight: 23, fontWeight: '600', textAlign: 'center' },
  hint: { marginTop: 6, fontSize: 14, lineHeight: 21, textAlign: 'center' },
  widget: { marginTop: space.lg, borderRadius: radius.sm, overflow: 'hidden' },
  page: { flex: 1 },
  loading: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  failure: { marginTop: space.md, fontSize: 13, lineHeight: 18, textAlign: 'center' },
  action: { marginTop: 10, minHeight: 48, borderRadius: radius.md },
});
