import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { SiteIcon } from '@/browser/SiteIcon';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { keepTouch } from '@/ui/controls/keepTouch';
import { PillButton } from '@/ui/controls/PillButton';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { siteOfPage } from './browserRequests';
import type { CardAnswer } from './useCardAnswer';

type RequestCardProps = {
  card: BrowserLoginRequest;
  title: string;
  error: string | null;
  /** Where what is typed goes. */
  note: string;
  /** What the user can do. */
  actions: ReactNode;
  children?: ReactNode;
};

/** A request with all that is needed to answer it. */
export function RequestCard({ card, title, error, note, actions, children }: RequestCardProps) {
  const { colors, font, ui } = useTheme();
  const site = siteOfPage(card);
  return (
    <View {...keepTouch} style={[ui.card, styles.card]}>
      <View style={styles.head}>
        <View style={[styles.tile, { backgroundColor: colors.surfaceAlt }]}>
          <SiteIcon host={card.host} />
        </View>
        <View style={styles.titles}>
          <Text numberOfLines={3} style={[font.bodyStrong, styles.title]}>
            {title}
          </Text>
          {site !== '' && (
            <View style={styles.line}>
              <Ionicons name="lock-closed-outline" size={12} color={colors.textDim} />
              <Text numberOfLines={1} style={[styles.small, { color: colors.textDim }]}>
                {site}
              </Text>
            </View>
          )}
        </View>
      </View>
      {children}
      <ErrorLine text={error} style={styles.error} />
      {actions}
      <View style={styles.line}>
        <Ionicons name="shield-checkmark-outline" size={14} color={colors.textDim} />
        <Text style={[styles.small, { color: colors.textDim }]}>{note}</Text>
      </View>
    </View>
  );
}

type AnswerButtonsProps = {
  answer: CardAnswer;
  submitLabel: string;
  canSubmit: boolean;
  onSubmit: () => void;
  manualLabel: string;
  skipLabel: string;
};

/** One main button, and below it the ways around it. */
export const AnswerButtons = ({
  answer,
  submitLabel,
  canSubmit,
  onSubmit,
  manualLabel,
  skipLabel,
}: AnswerButtonsProps) => (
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
      <PillButton quiet label={manualLabel} disabled={answer.busy !== null} onPress={answer.byHand} />
      <PillButton quiet label={skipLabel} disabled={answer.busy !== null} onPress={answer.skip} />
    </View>
  </View>
);

/** What is left of a request. */
export function CardNote({ host, text }: { host: string | null | undefined; text: string }) {
  const { colors, font } = useTheme();
  return (
    <View style={styles.line}>
      <SiteIcon host={host} size={14} />
      <Text numberOfLines={1} style={[font.label, styles.noteText, { color: colors.textDim }]}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { width: '100%', maxWidth: 420, gap: space.md },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.md },
  tile: { width: 38, height: 38, borderRadius: radius.sm, alignItems: 'center', justifyContent: 'center' },
  titles: { flex: 1, minWidth: 0, gap: 2 },
  title: { lineHeight: 22 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  small: { flexShrink: 1, fontSize: 12, lineHeight: 16 },
  noteText: { flexShrink: 1 },
  error: { marginBottom: 0 },
  actions: { gap: space.xs },
  main: { minHeight: 44, borderRadius: 22 },
  others: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: space.sm },
});
