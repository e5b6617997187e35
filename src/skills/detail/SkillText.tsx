import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { withoutWideGaps } from '@/lib/textGaps';
import { ChatMarkdown } from '@/render/ChatMarkdown';
import { CODE_FONT } from '@/render/markdown/codeFont';
import type { HandleLink } from '@/render/useReplyLinks';
import { LinkButton } from '@/ui/controls/LinkButton';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { hidesWords } from './hidesWords';

/** What a skill tells the assistant: to read comfortably, or letter by letter. */
export function SkillText({ text: content, onLinkPress }: { text: string; onLinkPress: HandleLink }) {
  const { t } = useTranslation();
  const text = withoutWideGaps(content);
  const { colors } = useTheme();
  const [isWritten, setWritten] = useState(() => hidesWords(text));
  return (
    <>
      {isWritten ? (
        <Text selectable style={[styles.written, { color: colors.text }]}>
          {text}
        </Text>
      ) : (
        <ChatMarkdown content={text} compact selectable flushBottom onLinkPress={onLinkPress} />
      )}
      <LinkButton
        label={t(isWritten ? 'skills.formatted' : 'skills.asWritten')}
        onPress={() => setWritten(!isWritten)}
      />
    </>
  );
}

const styles = StyleSheet.create({ written: { fontFamily: CODE_FONT, fontSize: 13, lineHeight: 19 } });
