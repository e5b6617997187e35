/*
 * Draws the parts of a routine template as one text, with slots faded and underlined by dashes.
 * Normal parts are first split by `typedText` into elements, whose links open on press. Everything
 * nests in a single outer `Text`, so lines wrap and can be selected across parts.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { openPlatformUrl } from '@/render/links/openPlatformUrl';
import type { MarkdownElement } from '@/render/markdown/markdownElement';
import { typedText } from '@/render/selectable-text/typedText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { TemplatePart } from './chatTemplate';

/** At 70% opacity. */
const faded = (color: string) => (/^#[\da-f]{6}$/i.test(color) ? `${color}B3` : color);

type RoutineTemplateTextProps = { parts: readonly TemplatePart[]; color?: string; selectable?: boolean };

export function RoutineTemplateText({ parts, color, selectable = true }: RoutineTemplateTextProps) {
  const { colors } = useTheme();
  // A given colour such as "#112233" becomes "#112233B3"; colours in other notations are used
  // unfaded. Without one, the theme supplies a secondary colour.
  const slot = color ? faded(color) : colors.menuSecondary;
  const link = color ?? colors.accent;
  // Calls itself for children: groups are unwrapped, plain text is returned as it is, and what
  // remains is treated as a link.
  const draw = ({ type, key, content, attributes, children }: MarkdownElement): ReactNode => {
    const { href = '' } = attributes;
    if (type === 'text') return content;
    if (type === 'textgroup') return children.map(draw);
    return (
      <Text
        key={key}
        accessibilityRole="link"
        onPress={() => void openPlatformUrl(href)}
        style={[styles.link, { color: link }]}
      >
        {children.map(draw)}
      </Text>
    );
  };
  return (
    <Text selectable={selectable} style={[styles.text, { color: color ?? colors.text }]}>
      {parts.map((part, index) =>
        part.slot ? (
          <Text key={String(index)} style={[styles.slot, { color: slot, textDecorationColor: slot }]}>
            {part.text}
          </Text>
        ) : (
          typedText(part.text).map(draw)
        ),
      )}
    </Text>
  );
}

const styles = StyleSheet.create({
  text: { fontSize: 16, lineHeight: 25 },
  slot: { textDecorationLine: 'underline', textDecorationStyle: 'dashed' },
  link: { textDecorationLine: 'underline' },
});
