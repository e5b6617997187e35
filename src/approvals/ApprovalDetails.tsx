import { StyleSheet, View } from 'react-native';
import type { LocalToolConfirm } from '@/conversations/approvals/pendingApprovals';
import { useTranslation } from '@/i18n/translation';
import { cardStyles } from '@/render/cards/cardStyles';
import { ExactText, exactText } from '@/render/ExactText';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { textOfCategory } from './approvalChoices';

function ChangedLines({ children }: { children: string }) {
  const { colors } = useTheme();
  const colorOf = (line: string) => {
    if (line.startsWith('+')) return colors.success;
    return line.startsWith('-') ? colors.danger : colors.textDim;
  };
  const lines = exactText(children).split('\n');
  return (
    <Text selectable style={styles.code}>
      {lines.map((line, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: lines of a text that doesn't change
        <Text key={index} style={{ color: colorOf(line) }}>
          {index > 0 && '\n'}
          {line}
        </Text>
      ))}
    </Text>
  );
}

export function ApprovalDetails({ approval }: { approval: LocalToolConfirm }) {
  const { computer, target, category, draft, detail } = approval;
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const look = cardStyles(colors);
  const categoryText = approval.kind === 'action' && textOfCategory(category);
  return (
    <View style={styles.details}>
      {computer && <Text style={look.line}>{t('chat.localConfirmOn', { computer })}</Text>}
      {target && (
        <ExactText code style={{ color: colors.text }}>
          {target}
        </ExactText>
      )}
      {categoryText && <Text style={look.line}>{t(categoryText)}</Text>}
      {draft?.to && <ExactText style={look.line}>{draft.to}</ExactText>}
      {draft?.subject && <ExactText style={look.title}>{draft.subject}</ExactText>}
      {draft?.body && <ExactText style={font.body}>{draft.body}</ExactText>}
      {detail && <ChangedLines>{detail}</ChangedLines>}
    </View>
  );
}

const styles = StyleSheet.create({
  details: { gap: space.sm },
  code: { fontFamily: CODE_FONT, fontSize: 13, lineHeight: 19 },
});
