import { memo, useCallback, useMemo } from 'react';
import { useTranslation } from '@/i18n/translation';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CitePopover } from './citations/CitePopover';
import { citationRunChips } from './citations/citationChips';
import { useCitationGroups } from './citations/citationSources';
import { useCitePopover } from './citations/useCitePopover';
import { MessageMarkdown } from './markdown/MessageMarkdown';
import { messageParser } from './markdown/markdownParser';
import { buildStyles } from './markdown/markdownStyles';
import { prepareReplyText } from './markup/prepareReplyText';
import { replyElementRules } from './replyElementRules';
import { replySegments } from './replySegments';
import { StepSlot } from './StepSlot';
import { PlainMessageText } from './selectable-text/PlainMessageText';
import { useReplyLinks } from './useReplyLinks';

export type ChatMarkdownProps = {
  content?: string | null;
  /** User text is shown as it was typed, and gets fewer cards. */
  variant?: 'assistant' | 'user';
  /** Colour of the text where it is not the theme's. */
  fg?: string;
  /** Small text and plain code without cards, as inside tool steps. */
  compact?: boolean;
  /** Leaves out the space below the last paragraph. */
  flushBottom?: boolean;
  selectable?: boolean;
  /** Without it the message gets no cards that belong to a chat. */
  conversationId?: string;
  messageId?: string;
  /** Charts and maps from outside wait for a tap. */
  suppressAutoEmbeds?: boolean;
  /** Charts without a place in the text are not drawn yet. */
  deferFallbackEmbeds?: boolean;
  /** The reply is still growing. */
  live?: boolean;
  onQuotaUpgrade?: () => void;
  onStorageCleanup?: () => void;
  /** Asked first; answers whether it has dealt with the link. */
  onLinkPress?: (target: string) => boolean;
};

/** The text of one message, with everything that stands in it. */
export const ChatMarkdown = memo(
  ({
    content,
    variant = 'assistant',
    fg,
    compact = false,
    flushBottom = false,
    selectable = false,
    live = false,
    messageId,
    onLinkPress,
  }: ChatMarkdownProps) => {
    const { t } = useTranslation();
    const { colors, fontScale } = useTheme();
    const { display, source, citationIds } = useMemo(
      () => prepareReplyText(content ?? '', { variant, live }),
      [content, variant, live],
    );
    const segments = useMemo(() => replySegments(display), [display]);
    const groups = useCitationGroups(citationIds);
    const chipsOf = useCallback(
      (key: string) => citationRunChips(key, groups, t('chat.selectionSource')),
      [groups, t],
    );
    const { pages, openCitation, close } = useCitePopover(source);
    const openLink = useReplyLinks({ askFirst: onLinkPress, openCitation });
    const styles = buildStyles({ variant, colors, fg, compact, flushBottom, fontScale });
    const rules = useMemo(
      () => replyElementRules({ colors, fg, compact, messageId }),
      [colors, fg, compact, messageId],
    );

    const drawn = segments.map((segment, place) => {
      const key = `${segment.kind} ${place}`;
      if (segment.kind === 'step') return <StepSlot key={key} index={segment.index} />;
      if (!segment.value.trim()) return null;
      return variant === 'user' ? (
        <PlainMessageText
          key={key}
          text={segment.value.replace(/^\n+|\n+$/g, '')}
          color={fg ?? colors.text}
          linkStyle={styles.link}
          selectable={selectable}
          onLinkPress={onLinkPress}
        />
      ) : (
        <MessageMarkdown
          key={key}
          markdownit={messageParser}
          style={styles}
          rules={rules}
          selectable={selectable}
          onLinkPress={openLink}
          chipsOf={chipsOf}
        >
          {segment.value}
        </MessageMarkdown>
      );
    });
    return (
      <>
        {drawn}
        <CitePopover pages={pages} onClose={close} />
      </>
    );
  },
);

export default ChatMarkdown;
