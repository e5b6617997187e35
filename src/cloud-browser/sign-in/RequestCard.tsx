/*
 * Provides the shared parts of the sign-in cards: the shell with icon, title, site, error and
 * note, the row of answer buttons, and the short note for a finished request. A form passes its
 * inputs as children and its buttons as `actions`, so the shell knows nothing about answering. The
 * buttons work on the form's CardAnswer and, if typed text would be lost, put a question in
 * between.
 */
import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { SiteIcon } from '@/cloud-browser/SiteIcon';
import { announce } from '@/platform/screen/announce';
import { CardFrame } from '@/render/cards/CardFrame';
import { cardStyles } from '@/render/cards/cardStyles';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { keepTouch } from '@/ui/controls/keepTouch';
import { PillButton } from '@/ui/controls/PillButton';
import { Ionicons } from '@/ui/icons/Ionicons';
import { DiscardSheet } from '@/ui/sheets/DiscardSheet';
import { SheetHeading } from '@/ui/sheets/SheetHeading';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { hostOfPage, isSecurePage } from './browserRequests';
import type { CardAnswer } from './useCardAnswer';

/** Whether request cards draw a frame. False inside a dialog, which already has one. */
export const HasFrameContext = createContext(true);

type RequestCardProps = {
  card: BrowserLoginRequest;
  /**
   * Also read out to screen readers, so it should make sense on its own.
   */
  title: string;
  error: string | null;
  note: string;
  actions: ReactNode;
  children?: ReactNode;
};

export function RequestCard({ card, title, error, note, actions, children }: RequestCardProps) {
  const { colors } = useTheme();
  const look = cardStyles(colors);
  // This host comes from the page's address, while the icon uses `card.host`; the two can differ,
  // as with "login.a.example" and "a.example". An empty string hides the whole line, including the
  // lock.
  const site = hostOfPage(card);
  // Runs when the card appears and when its title changes, so typing or a new error doesn't repeat
  // the announcement.
  useEffect(() => announce(title), [title]);
  // The two frames are different component types. If the context value changed while a card is
  // open, React would remount everything inside, and inputs would lose their local state.
  const Frame = useContext(HasFrameContext) ? CardFrame : View;
  return (
    <Frame style={styles.frame}>
      <View {...keepTouch} style={styles.card}>
        <View style={styles.head}>
          <View style={look.tile}>
            <SiteIcon host={card.host} />
          </View>
          <View style={styles.text}>
            <SheetHeading aria-level={3} style={look.title}>
              {title}
            </SheetHeading>
            {site !== '' && (
              <View style={styles.line}>
                {isSecurePage(card) && (
                  <Ionicons name="lock-closed-outline" size={12} color={colors.textDim} />
                )}
                <Text style={[look.caption, styles.text]}>{site}</Text>
              </View>
            )}
          </View>
        </View>
        {children}
        <ErrorLine text={error} style={styles.error} />
        {actions}
        <View style={styles.line}>
          <Ionicons name="shield-checkmark-outline" size={14} color={colors.textDim} />
          <Text style={[look.caption, styles.text]}>{note}</Text>
        </View>
      </View>
    </Frame>
  );
}

type AnswerButtonsProps = {
  answer: CardAnswer;
  submitLabel: string;
  /**
   * Covers only whether the input is complete. The buttons check for an answer under way
   * themselves.
   */
  canSubmit: boolean;
  onSubmit: () => void;
  manualLabel: string;
  skipLabel: string;
  /** Asks before skipping, because only the main button sends what the user has typed. */
  hasTypedText?: boolean;
};

/**
 * While any answer is under way, all three buttons are disabled, but only the main one shows a
 * spinner. A form that doesn't pass `hasTypedText` leaves at once, without a question.
 */
export function AnswerButtons({
  answer,
  submitLabel,
  canSubmit,
  onSubmit,
  manualLabel,
  skipLabel,
  hasTypedText = false,
}: AnswerButtonsProps) {
  // The action that waits for the user's consent; null keeps the sheet closed. The strings are the
  // names of CardAnswer's methods, so the confirmed action can be called by indexing `answer`.
  const [unconfirmedAction, setUnconfirmedAction] = useState<'continueInPage' | 'skip' | null>(null);
  // Returns a press handler rather than acting itself: `leaveWith('skip')` calls `answer.skip()`
  // when pressed, or opens the sheet first if there is typed text.
  const leaveWith = (action: 'continueInPage' | 'skip') => () =>
    hasTypedText ? setUnconfirmedAction(action) : answer[action]();
  return (
    <View style={styles.actions}>
      <PillButton
        primary
        label={submitLabel}
        loading={answer.busy === 'submit'}
        disabled={!canSubmit || answer.busy !== null}
        onPress={onSubmit}
        style={styles.main}
      />
      <View style={styles.others}>
        <PillButton
          quiet
          label={manualLabel}
          disabled={answer.busy !== null}
          onPress={leaveWith('continueInPage')}
        />
        <PillButton quiet label={skipLabel} disabled={answer.busy !== null} onPress={leaveWith('skip')} />
      </View>
      <DiscardSheet
        visible={unconfirmedAction !== null}
        onDiscard={() => unconfirmedAction && answer[unconfirmedAction]()}
        onClose={() => setUnconfirmedAction(null)}
      />
    </View>
  );
}

/** What remains of a card after its request was answered or has expired. */
export function CardNote({ host, text }: { host: string | null | undefined; text: string }) {
  // The note uses the cards' text styles but no frame, and it is cut to one line.
  const look = cardStyles(useTheme().colors);
  return (
    <View style={styles.line}>
      <SiteIcon host={host} size={14} />
      <Text numberOfLines={1} style={[look.line, styles.text]}>
        {text}
      </Text>
    </View>
  );
}

/**
 * `text` may shrink so that a long title, host or note wraps or is cut inside its row instead of
 * pushing past the edge. `line` serves the site, the note and CardNote alike, so a change to it
 * shows in all three.
 */
const styles = StyleSheet.create({
  frame: { width: '100%', maxWidth: 420, marginVertical: space.xs },
  card: { padding: space.md, gap: space.md },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.md },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  text: { flexShrink: 1 },
  error: { marginBottom: 0 },
  actions: { gap: space.xs },
  main: { minHeight: 44, borderRadius: 22 },
  others: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: space.sm },
});
