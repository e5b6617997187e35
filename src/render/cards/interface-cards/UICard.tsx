/*
 * Shows a card with inputs and the rows computed from them. A control reports a new value, which
 * goes both into the state and into the memory kept under the card's id; the new state recomputes
 * the rows, which are then formatted and split into large results and a list. The raw results are
 * kept beside the formatted rows, because the copied text is built from them. A card that mounts
 * again under the same id starts from the remembered inputs.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation, useUiLanguage } from '@/i18n/translation';
import { useTemporaryState } from '@/lib/useTemporaryState';
import { copyText } from '@/platform/system/clipboard';
import { announceCopied } from '@/ui/controls/announceCopied';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CardFrame } from '../CardFrame';
import { cardStyles } from '../cardStyles';
import { CardControl } from './CardControl';
import { type CardRow, CardRows, HeroRows } from './CardRows';
import { computeCardRows } from './cardFormulas';
import { copiedCardText, formatCardValue } from './cardValues';
import { initialInputs, rememberInputs, type Scalar, type UICardData } from './uiCards';

/**
 * How long the button shows that the text was copied.
 */
const COPIED_MS = 1500;

/** A calculator in a reply: its rows are computed from the user's inputs. */
export function UICard({ card, cardId }: { card: UICardData; cardId: string }) {
  const language = useUiLanguage();
  const { colors } = useTheme();
  const look = cardStyles(colors);
  const inputs = card.inputs ?? [];
  // The initializer runs on mount only: a mounted card that gets another `cardId` or other inputs
  // keeps its present values.
  const [values, setValues] = useState(() => initialInputs(cardId, inputs));
  // Has one result for each row, in the same order. `change` makes a new object each time, which
  // is what makes this run again; changing `values` in place would leave the old results on
  // screen.
  const results = useMemo(() => computeCardRows(card.rows, values), [card, values]);

  // Remembers the complete set of values, not just the changed one, so that a new mount needs
  // nothing else.
  const change = (id: string, value: Scalar) => {
    const next = { ...values, [id]: value };
    setValues(next);
    rememberInputs(cardId, next);
  };
  // Runs over all rows before they are split by emphasis, because `results` is matched by index.
  // If row 1 is the only large result, row 2 still needs results[2], although it comes second in
  // the list below. The index also serves as key, since rows may lack an id.
  const rows = card.rows.map(
    (row, index): CardRow => ({
      ...row,
      key: String(index),
      shown: formatCardValue(row, results[index], card, language),
    }),
  );

  // The copy button is left out only if `copy` is exactly false, so a card that doesn't mention it
  // has one. Without inputs the whole panel is dropped, not just its contents, as it has a border
  // of its own.
  return (
    <CardFrame accessibilityLabel={card.title ?? undefined} style={styles.frame}>
      <View style={styles.card}>
        <View style={styles.head}>
          <View style={look.texts}>
            <View style={styles.titleLine}>
              <Text accessibilityRole="header" aria-level={3} style={[look.title, styles.title]}>
                {card.title}
              </Text>
              {card.badge && <Text style={look.chip}>{card.badge}</Text>}
            </View>
            {card.subtitle && <Text style={look.line}>{card.subtitle}</Text>}
          </View>
          {card.copy !== false && (
            <CopyButton getText={() => copiedCardText(card, values, results, language)} />
          )}
        </View>
        <HeroRows rows={rows.filter(({ emphasis }) => emphasis === 'hero')} />
        {inputs.length > 0 && (
          <View style={[styles.panel, { backgroundColor: colors.bg, borderColor: colors.border }]}>
            {inputs.map((input, index) => (
              <View key={String(index)}>
                {index > 0 && <View style={look.rule} />}
                <View style={styles.input}>
                  <Text style={[look.line, styles.inputLabel, { color: colors.text }]}>{input.label}</Text>
                  <CardControl
                    input={input}
                    value={values[input.id]}
                    onChange={(value) => change(input.id, value)}
                    language={language}
                  />
                </View>
              </View>
            ))}
          </View>
        )}
        <CardRows rows={rows.filter(({ emphasis }) => emphasis !== 'hero')} />
        {card.note && <Text style={look.caption}>{card.note}</Text>}
      </View>
    </CardFrame>
  );
}

/**
 * Keeps its own state, so that showing the check mark and taking it away doesn't render the card
 * again. It takes a function rather than a text: the text is built when the button is pressed, not
 * with every move of a slider.
 */
function CopyButton({ getText }: { getText: () => string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [copied, setCopied] = useTemporaryState<true>();

  const copy = async () => {
    try {
      // Building the text is inside the `try` too. If either step fails, the button stays as it
      // is, and nothing is announced as copied that isn't on the clipboard.
      await copyText(getText());
    } catch {
      return;
    }
    announceCopied();
    setCopied(true, COPIED_MS);
  };
  return (
    <Touchable
      accessibilityLabel={t(copied ? 'chat.cardCopied' : 'chat.cardCopy')}
      hitSlop={6}
      onPress={copy}
      style={styles.copy}
    >
      <Ionicons
        name={copied ? 'checkmark' : 'copy-outline'}
        size={18}
        color={copied ? colors.success : colors.textDim}
      />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  frame: { marginVertical: space.xs },
  card: { padding: space.md, gap: space.md },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: space.sm },
  titleLine: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space.sm },
  title: { flexShrink: 1 },
  copy: {
    width: 32,
    height: 32,
    marginVertical: -5,
    marginRight: -7,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
  },
  panel: { borderRadius: radius.md, borderWidth: StyleSheet.hairlineWidth, paddingHorizontal: space.md },
  input: {
    minHeight: 52,
    paddingVertical: 4,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'flex-end',
    columnGap: space.md,
    rowGap: space.xs,
  },
  inputLabel: { flexGrow: 1 },
});
