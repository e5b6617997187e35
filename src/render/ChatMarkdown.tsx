import { memo, type ReactNode, useMemo } from 'react';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CitePopover } from './citations/CitePopover';
import { buildStyles } from './markdown/markdownStyles';
import { ReplyCards } from './ReplyCards';
import { ReplySegmentView } from './ReplySegmentView';
import { replyElementRules } from './replyElementRules';
import { isChartPlaced } from './replySegments';
import { SelectionHoldContext } from './selectable-text/selectionHold';
import { type HandleLink, useReplyLinks } from './useReplyLinks';
import { useReplyText } from './useReplyText';

export type ChatMarkdownProps = {
  content?: string | null;
  /** "user": the text is shown as it was typed, with fewer kinds of cards. */
  variant?: 'assistant' | 'user';
  /** Text colour. */
  fg?: string;
  /** Small text, and code without a frame, for example inside tool steps. */
  compact?: boolean;
  /** Lets what follows the text move closer to it. */
  flushBottom?: boolean;
  selectable?: boolean;
  /** Cards are shown only if this is set. */
  conversationId?: string | null;
  messageId?: string;
  /** The reply is still growing. */
  live?: boolean;
  /** Charts and maps that are web pages load only after a tap. */
  suppressAutoEmbeds?: boolean;
  /** Shown if the reply says that the user's storage is full. */
  quotaCard?: ReactNode;
  onLinkPress?: HandleLink;
};

const SourcesPopover = memo(CitePopover);

/**
 * Renders one message. `useReplyText` prepares the text: `markup/` takes out the product's tags and repairs
 * the markdown, `replySegments` splits the text at cards, charts and steps. `message-text/` renders the
 * markdown between them.
 */
export const ChatMarkdown = memo((props: ChatMarkdownProps) => {
  const { content, variant = 'assistant', fg, compact = false, flushBottom = false } = props;
  const { live = false, selectable = false, conversationId, messageId, quotaCard, onLinkPress } = props;
  const { suppressAutoEmbeds = false } = props;
  const { colors, fontScale } = useTheme();
  const withCards = !compact && Boolean(conversationId);
  const { replyText, segments, cards, citationGroups, hold } = useReplyText(content ?? '', {
    variant,
    live,
    withCards,
  });
  const { openLink, openSources, shownSources, closeSources } = useReplyLinks(
    replyText.source,
    citationGroups,
    onLinkPress,
  );
  const rules = useMemo(
    () => replyElementRules({ compact, fg, messageId, conversationId }),
    [compact, fg, messageId, conversationId],
  );

  const styles = useMemo(
    () => buildStyles({ variant, colors, fg, compact, flushBottom, fontScale }),
    [variant, colors, fg, compact, flushBottom, fontScale],
  );

  return (
    <SelectionHoldContext value={hold}>
      {segments.map((segment, index) => (
        <ReplySegmentView
          key={String(index)}
          segment={segment}
          variant={variant}
          color={fg ?? colors.text}
          styles={styles}
          rules={rules}
          selectable={selectable}
          citationGroups={citationGroups}
          openLink={openLink}
          openSources={openSources}
          onLinkPress={onLinkPress}
          suppressAutoEmbeds={suppressAutoEmbeds}
        />
      ))}
      {cards && conversationId && (
        <ReplyCards
          cards={{
            ...cards,
            // Charts that the text doesn't place are shown below it. A streaming text may still place them.
            charts: live ? [] : cards.charts.filter((chart) => !isChartPlaced(chart, segments)),
          }}
          conversationId={conversationId}
          messageId={messageId ?? ''}
          plain={variant === 'user'}
          fg={fg ?? colors.text}
          autoEmbed={!suppressAutoEmbeds}
        />
      )}
      {replyText.quotaNotice && quotaCard}
      <SourcesPopover shown={shownSources} onClose={closeSources} />
    </SelectionHoldContext>
  );
});
