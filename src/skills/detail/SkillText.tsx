import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { useTranslation } from '@/i18n/translation';
import { showHidden } from '@/lib/hiddenCharacters';
import { openReplyLink } from '@/render/links/openReplyLink';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { buildStyles } from '@/render/markdown/markdownStyles';
import { MessageMarkdown } from '@/render/message-text/MessageMarkdown';
import { replyElementRules } from '@/render/replyElementRules';
import type { HandleLink } from '@/render/useReplyLinks';
import { LinkButton } from '@/ui/controls/LinkButton';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { isDrawnWhole, skillParser } from './skillMarkdown';

const RULES = replyElementRules({ compact: true });

/** What a skill tells the assistant: to read comfortably, or letter by letter. */
export function SkillText({ text: content, onLinkPress }: { text: string; onLinkPress: HandleLink }) {
  const { t } = useTranslation();
  const text = showHidden(content);
  const { colors, fontScale } = useTheme();
  const viewer = useAttachmentViewer();
  const [isWritten, setWritten] = useState(() => !isDrawnWhole(text));
  return (
    <>
      {isWritten ? (
        <Text selectable style={[styles.written, { color: colors.text }]}>
          {text}
        </Text>
      ) : (
        <MessageMarkdown
          markdownit={skillParser}
          style={buildStyles({ variant: 'assistant', colors, compact: true, flushBottom: true, fontScale })}
          rules={RULES}
          selectable
          onLinkPress={(link) => onLinkPress(link) || openReplyLink(link, viewer)}
        >
          {text}
        </MessageMarkdown>
      )}
      <LinkButton
        label={t(isWritten ? 'skills.formatted' : 'skills.asWritten')}
        onPress={() => setWritten(!isWritten)}
      />
    </>
  );
}

const styles = StyleSheet.create({ written: { fontFamily: CODE_FONT, fontSize: 13, lineHeight: 19 } });
