/*
 * Lists what a tool confirmation covers, for both the sheet and the card. Each part of the request
 * is drawn only if it is present, in a fixed order: computer, target, category, draft and finally
 * the detail as coloured lines of a change.
 */
import { StyleSheet, View } from 'react-native';
import type { LocalToolConfirm } from '@/conversations/approvals/localToolConfirms';
import { useTranslation } from '@/i18n/translation';
import { AgreedText, agreedText } from '@/render/AgreedText';
import { cardStyles } from '@/render/cards/cardStyles';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { textOfCategory } from './toolConfirmChoices';

/** A change to a file: added lines begin with "+", removed ones with "-". */
function ChangedLines({ children }: { children: string }) {
  const { colors } = useTheme();
  // Only the first character decides, so a line such as "+++ name" also counts as added. Lines
  // without a sign are dimmed.
  const colorOf = (line: string) => {
    if (line.startsWith('+')) return colors.success;
    return line.startsWith('-') ? colors.danger : colors.textDim;
  };
  // Each line needs its own colour, so the text is split and the breaks are put back in front of
  // all lines but the first: "a", "b" renders as "a" and "\nb". All of it sits in one selectable
  // text, so a selection can run across lines.
  const lines = agreedText(children).split('\n');
  return (
    <Text selectable style={styles.code}>
      {lines.map((line, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: lines of a text that doesn't change
        <Text key={place} style={{ color: colorOf(line) }}>
          {place > 0 && '\n'}
          {line}
        </Text>
      ))}
    </Text>
  );
}

/** All that the user agrees to: where it would happen, to what, and what would change or go out. */
export function ToolConfirmDetails({ confirm }: { confirm: LocalToolConfirm }) {
  const { computer, target, category, draft, detail } = confirm;
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const look = cardStyles(colors);
  // Only the kind 'action' gets a category line. For other kinds this is false and the line is
  // left out, even if the request has a category.
  const categoryText = confirm.kind === 'action' && textOfCategory(category);
  return (
    <View style={styles.details}>
      {computer && <Text style={look.line}>{t('chat.localConfirmOn', { computer })}</Text>}
      {target && (
        <AgreedText code style={{ color: colors.text }}>
          {target}
        </AgreedText>
      )}
      {categoryText && <Text style={look.line}>{t(categoryText)}</Text>}
      {draft?.to && <AgreedText style={look.line}>{draft.to}</AgreedText>}
      {draft?.subject && <AgreedText style={look.title}>{draft.subject}</AgreedText>}
      {draft?.body && <AgreedText style={font.body}>{draft.body}</AgreedText>}
      {detail && <ChangedLines>{detail}</ChangedLines>}
    </View>
  );
}

const styles = StyleSheet.create({
  details: { gap: space.sm },
  code: { fontFamily: CODE_FONT, fontSize: 13, lineHeight: 19 },
});
