import { StyleSheet, View } from 'react-native';
import type { LocalToolConfirm } from '@/conversations/turns/localToolConfirms';
import { useTranslation } from '@/i18n/translation';
import { AgreedCommand, withMarks } from '@/render/AgreedCommand';
import { AgreedText, asAgreedCode } from '@/render/AgreedText';
import { AssistantWords } from '@/render/AssistantWords';
import { cardStyles } from '@/render/cards/cardStyles';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type Choice, coveredKind, draftOf } from './toolConfirmChoices';

/** The lines of a change by their mark: a new file may have thousands, of one colour. */
function blocksOf(change: string) {
  const blocks: { mark: string; text: string }[] = [];
  for (const line of change.split(/(?<=\n)/)) {
    const mark = /^\u200e?([+-])/.exec(line)?.[1] ?? '';
    const last = blocks.at(-1);
    if (last?.mark === mark) last.text += line;
    else blocks.push({ mark, text: line });
  }
  return blocks;
}

const FILE_CHANGES = /^(?:write|edit|patch)$/;
/** Nothing runs in them, and their quotes and dashes are those of books. */
const PROSE = /\.(?:md|markdown|txt|html?|rst|tex)$/i;
const mayRun = ({ kind, target }: LocalToolConfirm) =>
  FILE_CHANGES.test(kind) && (kind === 'patch' || !PROSE.test(target));

function ChangedLines({ change, isCode }: { change: string; isCode: boolean }) {
  const { colors } = useTheme();
  const colorOf = (mark: string) =>
    mark === '+' ? colors.success : mark === '-' ? colors.danger : colors.textDim;
  return (
    <Text selectable style={styles.code}>
      {blocksOf(asAgreedCode(change)).map(({ mark, text }, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: parts of a text that doesn't change
        <Text key={place} style={{ color: colorOf(mark) }}>
          {isCode ? withMarks(text, colors) : text}
        </Text>
      ))}
    </Text>
  );
}

type ToolConfirmDetailsProps = {
  confirm: LocalToolConfirm;
  /** What the assistant says of it. */
  words: string;
  choices: readonly Choice[];
};

/** All that the user agrees to: where it would happen, to what, and what would change. */
export function ToolConfirmDetails({ confirm, words, choices }: ToolConfirmDetailsProps) {
  const { kind, computer, target, detail } = confirm;
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const look = cardStyles(colors);
  const covered = coveredKind(confirm, choices);
  const draft = draftOf(confirm);
  // A drafted message is the whole of its action.
  const hasDetail = detail !== '' && !(draft && kind === 'action');
  return (
    <View style={styles.details}>
      {computer && <Text style={look.line}>{t('chat.localConfirmOn', { computer })}</Text>}
      {target !== '' && (
        <AgreedCommand inShell={kind === 'run'} style={[styles.code, { color: colors.text }]}>
          {target}
        </AgreedCommand>
      )}
      {words !== '' && <AssistantWords>{words}</AssistantWords>}
      {draft?.to && <AgreedCommand style={look.line}>{draft.to}</AgreedCommand>}
      {draft?.subject && <AgreedText style={look.title}>{draft.subject}</AgreedText>}
      {draft?.body && <AgreedText style={[font.body, styles.body]}>{draft.body}</AgreedText>}
      {/* Many tools run what they are given. */}
      {hasDetail && kind === 'mcp' && (
        <AgreedCommand style={[styles.code, { color: colors.textDim }]}>{detail}</AgreedCommand>
      )}
      {hasDetail && kind !== 'mcp' && <ChangedLines change={detail} isCode={mayRun(confirm)} />}
      {covered !== '' && <Text style={look.line}>{covered}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  details: { gap: space.sm },
  code: { fontFamily: CODE_FONT, fontSize: 13, lineHeight: 19 },
  body: { lineHeight: 25 },
});
