/*
 * Lays out the body of the consent question: a sentence with links to both documents, a list of
 * points, and a framed box with its own checkbox. It keeps no state. The tick and the warning come
 * from the parent, and presses are reported back to it, so the parent alone decides whether the
 * user may continue.
 */
import { StyleSheet, View } from 'react-native';
import type { LegalDocument } from '@/settings/legal-pages/legalPages';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PressArea } from '@/ui/controls/PressArea';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { GateText } from './GateCard';
import { useGateTexts } from './useGateTexts';

const BULLET = '·';

type ConsentQuestionProps = {
  ticked: boolean;
  /** The user pressed "continue" without ticking the box. */
  isTickMissing: boolean;
  /**
   * Reports only the press. The parent works out the new value of the tick.
   */
  onTick: () => void;
  onOpen: (doc: LegalDocument) => void;
};

export function ConsentQuestion({ ticked, isTickMissing, onTick, onOpen }: ConsentQuestionProps) {
  const texts = useGateTexts();
  const { colors } = useTheme();
  // The order is fixed: the second and fourth pieces become links. Nothing is put between the
  // pieces, so each brings its own spaces, as in "read the " + "Terms of Service" + " and the " +
  // "Privacy Policy" + ".".
  const [welcome, terms, and, privacy] = texts.intro;
  // A text and not a button, so that it runs on within the sentence.
  const link = (label: string, doc: LegalDocument) => (
    <Text accessibilityRole="link" onPress={() => onOpen(doc)} style={styles.link}>
      {label}
    </Text>
  );
  // Each point's text is also its React key, so no two points of a language may be the same. A
  // missing tick changes both the frame's color and the error line, so the warning doesn't depend
  // on color alone.
  return (
    <View style={styles.question}>
      <GateText>
        {welcome}
        {link(terms, 'terms')}
        {and}
        {link(privacy, 'privacy')}
        {texts.introEnd}
      </GateText>
      {texts.points.map((point) => (
        <View key={point} style={styles.point}>
          <GateText>{BULLET}</GateText>
          <View style={styles.pointText}>
            <GateText>{point}</GateText>
          </View>
        </View>
      ))}
      <View style={[styles.abroad, { borderColor: isTickMissing ? colors.danger : colors.borderHi }]}>
        <Text style={[styles.abroadTitle, { color: colors.text }]}>{texts.abroadTitle}</Text>
        <GateText>{texts.abroadBody}</GateText>
        <PressArea
          accessibilityRole="checkbox"
          accessibilityState={{ checked: ticked }}
          accessibilityLabel={texts.abroadTick}
          onPress={onTick}
          style={styles.tick}
        >
          <Ionicons name={ticked ? 'checkbox' : 'square-outline'} size={22} color={colors.text} />
          <Text style={[styles.tickLabel, { color: colors.text }]}>{texts.abroadTick}</Text>
        </PressArea>
        <ErrorLine text={isTickMissing ? texts.abroadNudge : null} style={styles.nudge} />
      </View>
      <GateText>{texts.outro}</GateText>
    </View>
  );
}

/**
 * The point's text takes the width beside the bullet, so its further lines stay indented. The row
 * with the checkbox is at least 44 high and can be pressed anywhere, including on its label.
 */
const styles = StyleSheet.create({
  question: { gap: 10 },
  link: { fontWeight: '700', textDecorationLine: 'underline' },
  point: { flexDirection: 'row', gap: 8 },
  pointText: { flex: 1 },
  abroad: { borderWidth: 1, borderRadius: radius.md, padding: 12, gap: 6 },
  abroadTitle: { fontSize: 14, lineHeight: 21, fontWeight: '700' },
  tick: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  tickLabel: { flex: 1, fontSize: 14, lineHeight: 21 },
  nudge: { marginBottom: 0 },
});
