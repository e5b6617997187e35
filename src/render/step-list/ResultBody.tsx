import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { useTranslation } from '@/i18n/translation';
import { parseUrl } from '@/lib/parseUrl';
import { PlainCode } from '@/render/code/PlainCode';
import { openReplyLink } from '@/render/links/openReplyLink';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { activityStyles } from './activityStyles';
import { type ResultLine, toolResult } from './toolResult';

type ResultBodyProps = { output: unknown; color: string; showTruncationNote?: boolean };

export function ResultBody({ output, color, showTruncationNote = true }: ResultBodyProps) {
  const { t } = useTranslation();
  const styles = activityStyles(useTheme().colors);
  const result = useMemo(() => toolResult(output), [output]);
  return (
    <View>
      {result.isCut && showTruncationNote && (
        <Text style={styles.note}>{t('chat.toolDetailsTruncated')}</Text>
      )}
      {result.kind === 'text' ? (
        <PlainCode code={result.text} fg={color} />
      ) : (
        result.lines.map((line, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the lines of one result never change places
          <FoundLine key={index} line={line} color={color} />
        ))
      )}
    </View>
  );
}

function FoundLine({ line: { title, link, meta }, color }: { line: ResultLine; color: string }) {
  const viewer = useAttachmentViewer();
  const open = parseUrl(link) ? () => openReplyLink(link, viewer) : undefined;
  return (
    <Text accessibilityRole={open && 'link'} onPress={open} style={[styles.line, { color }]}>
      {title}
      {meta ? ` · ${meta}` : ''}
    </Text>
  );
}

const styles = StyleSheet.create({
  line: { fontSize: 13, lineHeight: 18, paddingVertical: 4 },
});
