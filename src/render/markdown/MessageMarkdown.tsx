import type { MarkdownIt } from 'markdown-it';
import { memo, useMemo } from 'react';
import { growingMarkdown } from './growingMarkdown';
import { MarkdownBody } from './MarkdownBody';
import type { ElementRules } from './markdownDrawing';
import type { MarkdownStyles } from './markdownStyles';
import type { ChipLookup } from './selectionMarkdown';

export type MessageMarkdownProps = {
  children: string;
  markdownit: MarkdownIt;
  style: MarkdownStyles;
  rules?: ElementRules;
  selectable?: boolean;
  onLinkPress: (target: string) => void;
  /** The chips of a citation link; another function once more is known of its sources. */
  chipsOf?: ChipLookup;
};

const NO_RULES: ElementRules = {};
const NO_CHIPS: ChipLookup = () => [];

/** One stretch of markdown. While it grows, only its last blocks are read and drawn anew. */
export const MessageMarkdown = memo(
  ({
    children: text,
    markdownit: parser,
    style,
    rules = NO_RULES,
    selectable = false,
    onLinkPress,
    chipsOf = NO_CHIPS,
  }: MessageMarkdownProps) => {
    const read = useMemo(() => growingMarkdown(parser), [parser]);
    return (
      <MarkdownBody
        elements={read(text)}
        chipsOf={chipsOf}
        styles={style}
        rules={rules}
        selectable={selectable}
        onLinkPress={onLinkPress}
      />
    );
  },
);
