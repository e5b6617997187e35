import { useCallback, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CodeArea } from './CodeArea';
import { CodeHeader } from './CodeHeader';
import { blockColours } from './highlightColours';

export type CodeBlockProps = { code: string; lang?: string };

/** A code block of a reply. Its size is the same from the first letter on: colours move nothing. */
export function CodeBlock({ code, lang = '' }: CodeBlockProps) {
  const { scheme } = useTheme();
  const look = blockColours[scheme];
  const latest = useRef(code);
  latest.current = code;
  const readCode = useCallback(() => latest.current, []);

  return (
    <View style={[styles.block, { backgroundColor: look.body, borderColor: look.border }]}>
      <CodeHeader lang={lang} readCode={readCode} />
      <CodeArea code={code} lang={lang} isLight={scheme === 'light'} />
    </View>
  );
}

const styles = StyleSheet.create({
  block: {
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.sm,
    marginVertical: space.sm,
    overflow: 'hidden',
  },
});
