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

export function ReplySegmentView({
  segment,
  openSources,
  suppressAutoEmbeds,
  ...look
}: SegmentProps): ReactNode {
  switch (segment.kind) {
    case 'text':
      return <TextSegment {...look} {...segment} />;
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
      return <StructuredChartV2Card artifactId={segment.id} autoLoad={!suppressAutoEmbeds} />;
  }
}

type TextProps = Omit<SegmentProps, 'segment' | 'openSources' | 'suppressAutoEmbeds'> & {
  finished: string;
  rest: string;
};

function TextSegment({ finished, rest, variant, color, styles, selectable, ...look }: TextProps) {
  if (variant === 'user') {
    const typed = (finished + rest).replace(/^\n+|(?<!\n)\n+$/g, '');
    return typed.trim() ? (
      <PlainMessageText
        text={typed}
        color={color}
        linkStyle={styles.link}
        selectable={selectable}
        onLinkPress={look.onLinkPress}
      />
    ) : null;
  }
  return finished.trim() || rest.trim() ? (
    <MessageMarkdown
      finished={finished}
      markdownit={messageParser}
      style={styles}
      rules={look.rules}
      selectable={selectable}
      onLinkPress={look.openLink}
      citationGroups={look.citationGroups}
    >
      {rest}
    </MessageMarkdown>
  ) : null;
}
