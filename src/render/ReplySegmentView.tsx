/*
 * Picks the component for one segment of a split message. Cards, charts and steps go straight to
 * their own components, while text goes through `TextSegment`, which shows a user's words plainly
 * and an assistant's as markdown. The caller passes the same props for every segment, and each
 * branch takes only what it needs.
 */
import type { ReactNode } from 'react';
import StructuredChartCard from './cards/charts/StructuredChartCard';
import StructuredChartV2Card from './cards/charts/StructuredChartV2Card';
import { InlinePlatformArtifact } from './cards/platform/InlinePlatformArtifact';
import type { CitationGroups } from './citations/citationSources';
import type { CitePageSet } from './citations/citePages';
import { messageParser } from './markdown/markdownParser';
import type { MarkdownStyles } from './markdown/markdownStyles';
import { MessageMarkdown } from './message-text/MessageMarkdown';
import type { ElementRules } from './message-text/markdownDrawing';
import { PlainMessageText } from './message-text/PlainMessageText';
import type { ReplySegment } from './replySegments';
import { StepSlot } from './StepSlot';
import type { HandleLink } from './useReplyLinks';

type SegmentProps = {
  segment: ReplySegment;
  variant: 'assistant' | 'user';
  color: string;
  styles: MarkdownStyles;
  rules: ElementRules;
  selectable: boolean;
  citationGroups: CitationGroups;
  openLink: (target: string) => void;
  openSources: (pages: CitePageSet) => void;
  onLinkPress?: HandleLink;
  suppressAutoEmbeds: boolean;
};

/**
 * `openSources` and `suppressAutoEmbeds` are taken out here because only cards use them; what
 * remains is what `TextSegment` accepts.
 */
export function ReplySegmentView({
  segment,
  openSources,
  suppressAutoEmbeds,
  ...textProps
}: SegmentProps): ReactNode {
  switch (segment.kind) {
    case 'text':
      // Spreading the segment supplies `finished` and `unfinished`, the two halves of its text.
      return <TextSegment {...textProps} {...segment} />;
    case 'step':
      return <StepSlot index={segment.index} />;
    case 'platform':
      return (
        <InlinePlatformArtifact
          artifactId={segment.artifactId}
          context={segment.context}
          onOpenSource={openSources}
        />
      );
    case 'structured-chart':
      return <StructuredChartCard artifactId={segment.id} />;
    case 'structured-chart-v2':
      // Unlike the older chart, this one may load by itself, so the flag is passed on, reversed.
      return <StructuredChartV2Card artifactId={segment.id} autoLoad={!suppressAutoEmbeds} />;
  }
}

type TextProps = Omit<SegmentProps, 'segment' | 'openSources' | 'suppressAutoEmbeds'> & {
  finished: string;
  unfinished: string;
};

function TextSegment({ finished, unfinished, variant, color, styles, selectable, ...props }: TextProps) {
  // Text between two cards may be nothing but blanks or line breaks. It is dropped, so that it
  // leaves no empty gap.
  if (!finished.trim() && !unfinished.trim()) return null;
  if (variant === 'user') {
    // Removes line breaks at both ends and keeps those within: "\n\nHi\n\nthere\n" becomes
    // "Hi\n\nthere". The lookbehind lets a match start only at the first break of a run; without
    // it, a long run in the middle would be tried again from each of its breaks. Spaces at the
    // ends stay.
    const withoutOuterLineBreaks = (finished + unfinished).replace(/^\n+|(?<!\n)\n+$/g, '');
    return (
      <PlainMessageText
        text={withoutOuterLineBreaks}
        color={color}
        linkStyle={styles.link}
        selectable={selectable}
        onLinkPress={props.onLinkPress}
      />
    );
  }
  // The two halves stay apart here, unlike above, because `MessageMarkdown` takes them separately.
  // Links go through `openLink`, whereas the plain text of a user gets the caller's `onLinkPress`
  // directly.
  return (
    <MessageMarkdown
      finished={finished}
      markdownit={messageParser}
      style={styles}
      rules={props.rules}
      selectable={selectable}
      onLinkPress={props.openLink}
      citationGroups={props.citationGroups}
    >
      {unfinished}
    </MessageMarkdown>
  );
}
