import type { ReactNode } from 'react';
import { byForeignLetters, showFalseSigns } from '@/lib/falseSigns';
import { Text } from '@/ui/text/Text';
import type { ThemeColors } from '@/ui/theme/palettes';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type AgreedTextProps, asAgreedCode } from './AgreedText';
import { NumberedLines, type NumberedLinesProps } from './NumberedLines';
import { withMarks } from './withMarks';

export const asAgreedCommand = (text: string, as?: 'words' | 'code'): string =>
  asAgreedCode(showFalseSigns(text), as);

/**
 * Files, folders and sites, and other words that may seem to go on behind their signs. A quoted name may hold blanks,
 * but nothing that runs: which quotes belong together, only a shell knows.
 */
const PATHS = /((?<!\S)(?:"[^"'`;&|<>()]*"|'[^"'`;&|<>()]*'|[.*~_]|\S*?(?:\/|\\\w|[^\s#]#))\S*)/;

/** Each path has one colour, and one right behind it another. */
function withPaths(line: string, colors: ThemeColors): ReactNode[] {
  const { selectedSub, warning } = colors;
  let before = '';
  return line.split(PATHS).map((part, place) => {
    if (place % 2 === 0) {
      if (part.trim()) before = '';
      return withMarks(part, colors);
    }
    before = before === selectedSub ? warning : selectedSub;
    return (
      // biome-ignore lint/suspicious/noArrayIndexKey: parts of a text that doesn't change
      <Text key={place} style={{ color: before }}>
        {withMarks(part, colors)}
      </Text>
    );
  });
}

/** One line needs no number. */
export const AgreedLines = ({ lines, draw, ...props }: NumberedLinesProps) =>
  lines.length > 1 ? (
    <NumberedLines {...props} lines={lines} draw={draw} />
  ) : (
    <Text selectable {...props}>
      {lines.map(draw)}
    </Text>
  );

/** Each sentence, amount and list of people has its own signs: only letters pass for others there. */
const withForeignLetters = (line: string, colors: ThemeColors) => withMarks(line, colors, byForeignLetters);

const DRAWN = { shell: withPaths, code: withMarks, words: withForeignLetters };

type AgreedCommandProps = AgreedTextProps & {
  /** In a shell, blanks part names, and quotes hold them together. Elsewhere both belong to them. */
  as?: 'shell' | 'code' | 'words';
};

/**
 * What people let run, and on what. On a phone its lines are broken into rows, and nobody sees what stands where a row
 * ends. Numbers tell the next line from the rest of a comment; colours tell "taxes/" and "*.tmp" from one path, and a
 * "#" within a name from a comment.
 */
export function AgreedCommand({ children, as = 'code', ...props }: AgreedCommandProps) {
  const { colors } = useTheme();
  const lines = asAgreedCommand(children, as === 'words' ? as : 'code').split('\n');
  const draw = (line: string) => DRAWN[as](line, colors);
  return <AgreedLines {...props} lines={lines} draw={draw} />;
}
