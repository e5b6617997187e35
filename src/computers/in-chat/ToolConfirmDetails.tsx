import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { LocalToolConfirm } from '@/conversations/turns/localToolConfirms';
import { useTranslation } from '@/i18n/translation';
import { byForeignSigns } from '@/lib/falseSigns';
import { byLookAlikes } from '@/lib/lookAlikeLetters';
import { byPageSigns, byTemplateSigns } from '@/lib/pageSigns';
import { AgreedCommand, AgreedLines } from '@/render/AgreedCommand';
import { AgreedText, asAgreedCode } from '@/render/AgreedText';
import { FromAssistant } from '@/render/AssistantWords';
import { cardStyles } from '@/render/cards/cardStyles';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { withMarks } from '@/render/withMarks';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type Choice, coveredLater, draftOf, speaksForItself } from './toolConfirmChoices';

const FILE_CHANGES = /^(?:write|edit|patch)$/;
/** Nothing runs in them, and their quotes and dashes are those of books. */
const PROSE = /\.(?<!CMakeLists\.)(?:md|markdown|txt|rst|tex)$/i;
const PAGE = /\.html?$/i;
const TEMPLATE =
  /\.(?:aspx|astro|cshtml|ejs|erb|handlebars|hbs|j2|jsp|liquid|mustache|njk|php|phtml|svelte|twig|vue)$/i;

/** The lines of a change in parts: each second one may pass for something else there. */
function inParts({ kind, target }: LocalToolConfirm, lines: readonly string[]): string[][] {
  // Its lines are of several files, old and new: no comment is known to go on.
  if (kind === 'patch') return lines.flatMap((line) => byTemplateSigns([line]));
  if (!FILE_CHANGES.test(kind) || PROSE.test(target)) return lines.map(byLookAlikes);
  if (PAGE.test(target)) return byPageSigns(lines);
  return TEMPLATE.test(target) ? byTemplateSigns(lines) : lines.map(byForeignSigns);
}

/** Of these kinds of action, the target is said in words: a price, people, a place. */
const SAID = /^(?:purchase|send_message|publish|legal)$/;
const targetAs = ({ kind, category = '' }: LocalToolConfirm) => {
  if (kind === 'run') return 'shell';
  return kind === 'action' && SAID.test(category) ? 'words' : 'code';
};

const markOf = (line: string): string | undefined => /^\u200e?([+-])/.exec(line)?.[1];

/** A new file may come as it is: what a line of it begins with takes nothing out. */
const areMarks = (kind: string, marks: readonly (string | undefined)[]): boolean =>
  kind === 'write' ? marks.every((mark) => mark === '+') : FILE_CHANGES.test(kind);

/** Not all changes have marks: then only the numbers tell a new line from the rest of a comment. */
function ChangedLines({ confirm, change }: { confirm: LocalToolConfirm; change: string }) {
  const { colors } = useTheme();
  const lines = useMemo(() => asAgreedCode(change).replace(/\n$/, '').split('\n'), [change]);
  const parts = useMemo(() => inParts(confirm, lines), [confirm, lines]);
  const hasMarks = useMemo(() => areMarks(confirm.kind, lines.map(markOf)), [confirm, lines]);
  const colorOf = (line: string) => {
    const mark = hasMarks && markOf(line);
    return mark ? (mark === '+' ? colors.success : colors.danger) : colors.textDim;
  };
  // A new file may have thousands, of one colour.
  const [color = colors.textDim, other] = new Set(lines.map(colorOf));
  const draw = (line: string, place: number) => {
    const text = withMarks(line, colors, () => parts[place] ?? [line]);
    return other ? <Text style={{ color: colorOf(line) }}>{text}</Text> : text;
  };
  return <AgreedLines lines={lines} draw={draw} style={[styles.code, { color }]} />;
}

function DraftLines({ label, children }: { label: string; children: string }) {
  const look = cardStyles(useTheme().colors);
  return (
    children !== '' && (
      <View>
        <Text style={look.caption}>{label}</Text>
        <AgreedCommand as="words" style={look.line}>
          {children}
        </AgreedCommand>
      </View>
    )
  );
}

/** To what it would happen, and what would change. */
function Target({ confirm }: { confirm: LocalToolConfirm }) {
  const { colors } = useTheme();
  const as = targetAs(confirm);
  return (
    confirm.target !== '' && (
      <AgreedCommand
        as={as}
        style={[as === 'words' ? cardStyles(colors).line : styles.code, { color: colors.text }]}
      >
        {confirm.target}
      </AgreedCommand>
    )
  );
}

/** Some repeat the letter. */
const detailOf = (confirm: LocalToolConfirm) =>
  draftOf(confirm)?.body.includes(confirm.detail) ? '' : confirm.detail;

function Detail({ confirm }: { confirm: LocalToolConfirm }) {
  const { colors } = useTheme();
  const { kind } = confirm;
  const detail = detailOf(confirm);
  if (detail === '') return null;
  // Many tools run what they are given.
  if (kind === 'mcp') {
    return <AgreedCommand style={[styles.code, { color: colors.textDim }]}>{detail}</AgreedCommand>;
  }
  if (targetAs(confirm) === 'words') return <AgreedText style={cardStyles(colors).line}>{detail}</AgreedText>;
  return <ChangedLines confirm={confirm} change={detail} />;
}

/** All of a message, each part by its name: a subject or a letter could pass for a notice of ours. */
function Draft({ confirm }: { confirm: LocalToolConfirm }) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const look = cardStyles(colors);
  const draft = draftOf(confirm);
  if (!draft) return null;
  return (
    <>
      <DraftLines label={t('chat.draftTo')}>{draft.to}</DraftLines>
      <DraftLines label={t('chat.draftCc')}>{draft.cc}</DraftLines>
      <DraftLines label={t('chat.draftBcc')}>{draft.bcc}</DraftLines>
      <DraftLines label={t('chat.draftReplyTo')}>{draft.replyTo}</DraftLines>
      {draft.subject !== '' && (
        <View>
          <Text style={look.caption}>{t('chat.draftSubject')}</Text>
          <AgreedText style={look.title}>{draft.subject}</AgreedText>
        </View>
      )}
      {draft.body !== '' && (
        <View>
          <Text style={look.caption}>{t('chat.draftBody')}</Text>
          <AgreedText style={[font.body, styles.body]}>{draft.body}</AgreedText>
        </View>
      )}
      <DraftLines label={t('chat.draftAttachments')}>{draft.attachments}</DraftLines>
    </>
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
  const { computer, kind, target } = confirm;
  const detail = detailOf(confirm);
  const { t } = useTranslation();
  const look = cardStyles(useTheme().colors);
  const covered = coveredLater(confirm, choices);
  const isNew = !target.includes(words) && !detail.includes(words);
  /** Else it is what a file or tool is given. */
  const isSaid = detail !== '' && !FILE_CHANGES.test(kind) && kind !== 'mcp';
  return (
    <View style={styles.details}>
      {computer && <Text style={look.line}>{t('chat.localConfirmOn', { computer })}</Text>}
      {speaksForItself(confirm) ? (
        <>
          <Target confirm={confirm} />
          {(words !== '' || isSaid) && (
            <FromAssistant>
              {words !== '' && <AgreedText style={look.line}>{words}</AgreedText>}
              {isSaid && <Detail confirm={confirm} />}
            </FromAssistant>
          )}
          <Draft confirm={confirm} />
          {!isSaid && <Detail confirm={confirm} />}
        </>
      ) : (
        <>
          {(target || words || detail) !== '' && (
            <FromAssistant>
              <Target confirm={confirm} />
              {isNew && <AgreedText style={look.line}>{words}</AgreedText>}
              <Detail confirm={confirm} />
            </FromAssistant>
          )}
          <Draft confirm={confirm} />
        </>
      )}
      {covered !== '' && <Text style={look.line}>{covered}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  details: { gap: space.sm },
  code: { fontFamily: CODE_FONT, fontSize: 13, lineHeight: 19 },
  body: { lineHeight: 25 },
});
