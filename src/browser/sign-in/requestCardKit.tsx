import { createContext, type ReactNode, type Ref, useContext, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { SiteIcon } from '@/browser/SiteIcon';
import { useTranslation } from '@/i18n/translation';
import { siteEnd } from '@/lib/siteEnd';
import { announce } from '@/platform/screen/announce';
import { asAgreed, useAgreedWords } from '@/render/AgreedText';
import { CardFrame } from '@/render/cards/CardFrame';
import { cardStyles } from '@/render/cards/cardStyles';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { keepTouch } from '@/ui/controls/keepTouch';
import { PillButton } from '@/ui/controls/PillButton';
import { AnswersOnceRead } from '@/ui/controls/unread';
import { Ionicons } from '@/ui/icons/Ionicons';
import { DiscardSheet } from '@/ui/sheets/DiscardSheet';
import { SheetHeading } from '@/ui/sheets/SheetHeading';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { browserButtonLabel, isSecurePage, siteOfPage } from './browserRequests';
import { useBrowserLogins } from './loginNotes';
import type { CardAnswer } from './useCardAnswer';

/** False where a dialog is the frame. */
export const FramedContext = createContext(true);

type RequestCardProps = {
  card: BrowserLoginRequest;
  title: string;
  error: string | null;
  /** Where what is typed goes. */
  note: string;
  /** Where it begins. */
  ref?: Ref<View>;
  /** What the user can do. */
  actions: ReactNode;
  children?: ReactNode;
};

/** A request with all that is needed to answer it. */
export function RequestCard({ card, title, error, note, ref, actions, children }: RequestCardProps) {
  const { colors } = useTheme();
  const look = cardStyles(colors);
  const site = siteEnd(siteOfPage(card));
  // A page can ask so much that the title is out of sight, and a long name breaks there.
  const isShort = !card.hint && !card.fields?.length;
  const isNamedAbove = isShort && card.host === site && title.includes(site);
  const others = useBrowserLogins(card.conversation_id ?? '');
  // Whenever one comes or goes, the others move, and may come to lie under the finger.
  const open = others.filter(({ status }) => status === 'pending').length;
  useEffect(() => announce(title), [title]);
  const Frame = useContext(FramedContext) ? CardFrame : View;
  return (
    <Frame style={styles.frame}>
      <View {...keepTouch} style={styles.card}>
        <View style={styles.head}>
          <View ref={ref} style={look.tile}>
            <SiteIcon host={card.host} />
          </View>
          <SheetHeading aria-level={3} style={[look.title, styles.text]}>
            {asAgreed(title)}
          </SheetHeading>
        </View>
        {children}
        <ErrorLine text={error} style={styles.error} />
        {site !== '' && !isNamedAbove && (
          <View style={styles.line}>
            {isSecurePage(card) && <Ionicons name="lock-closed-outline" size={12} color={colors.textDim} />}
            <Text style={[look.caption, styles.text]}>{site}</Text>
          </View>
        )}
        <AnswersOnceRead question={`${card.request_id} ${open}`}>{actions}</AnswersOnceRead>
        <View style={styles.line}>
          <Ionicons name="shield-checkmark-outline" size={14} color={colors.textDim} />
          <Text style={[look.caption, styles.text]}>{note}</Text>
        </View>
      </View>
    </Frame>
  );
}

type PageButtonLineProps = { label: string | null | undefined; ref?: Ref<View> };

/** Which button of the page is pressed. It may say anything, also quotes: its own ground shows where its words end. */
export function PageButtonLine({ label, ref }: PageButtonLineProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { line, value } = cardStyles(colors);
  const words = browserButtonLabel(label);
  const agreed = useAgreedWords(words);
  const [before, after] = t('browserConfirm.presses', { label: '\n' }).split('\n');
  return words ? (
    <View ref={ref}>
      <Text selectable style={line}>
        {before}
        <Text style={[value, { backgroundColor: colors.surfaceHi }]}>{agreed}</Text>
        {after}
      </Text>
    </View>
  ) : null;
}

type AnswerButtonsProps = {
  answer: CardAnswer;
  submitLabel: string;
  canSubmit: boolean;
  onSubmit: () => void;
  manualLabel: string;
  skipLabel: string;
  /** Something was typed that only the main button sends. */
  isTyped?: boolean;
};

/** One main button, and below it the ways around it. */
export function AnswerButtons({
  answer,
  submitLabel,
  canSubmit,
  onSubmit,
  manualLabel,
  skipLabel,
  isTyped = false,
}: AnswerButtonsProps) {
  const [asked, setAsked] = useState<'byHand' | 'skip' | null>(null);
  const leaveBy = (way: 'byHand' | 'skip') => () => (isTyped ? setAsked(way) : answer[way]());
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
        <PillButton quiet label={manualLabel} disabled={answer.busy !== null} onPress={leaveBy('byHand')} />
        <PillButton quiet label={skipLabel} disabled={answer.busy !== null} onPress={leaveBy('skip')} />
      </View>
      <DiscardSheet
        visible={asked !== null}
        onDiscard={() => asked && answer[asked]()}
        onClose={() => setAsked(null)}
      />
    </View>
  );
}

/** What is left of a request. */
export function CardNote({ host, text }: { host: string | null | undefined; text: string }) {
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
