import type { MarkdownIt } from 'markdown-it';
import { memo, useCallback } from 'react';
import { useTranslation } from '@/i18n/translation';
import { citationRunChips } from '@/render/citations/citationChips';
import type { CitationGroups } from '@/render/citations/citationSources';
import type { MarkdownStyles } from '@/render/markdown/markdownStyles';
import { MarkdownBody } from './MarkdownBody';
import type { ElementRules } from './markdownDrawing';
import type { ChipLookup } from './selectionMarkdown';
import { useMarkdownElements } from './useMarkdownElements';

type MessageMarkdownProps = {
  children: string;
  /** Text before `children`. While a reply grows, this part changes rarely and only gets longer. */
  finished?: string;
  markdownit: MarkdownIt;
  style: MarkdownStyles;
  rules?: ElementRules;
  selectable?: boolean;
  onLinkPress: (target: string) => void;
  citationGroups?: CitationGroups;
};

const NO_RULES: ElementRules = {};
const NO_GROUPS: CitationGroups = new Map();

export const MessageMarkdown = memo(
  ({
    children: text,
    finished = '',
    markdownit: parser,
    style,
    rules = NO_RULES,
    selectable = false,
    onLinkPress,
    citationGroups = NO_GROUPS,
  }: MessageMarkdownProps) => {
    const { t } = useTranslation();
    const chipsOf: ChipLookup = useCallback(
      (key) => citationRunChips(key, citationGroups, t('chat.selectionSource')),
      [citationGroups, t],
    );
    return (
      <MarkdownBody
        elements={useMarkdownElements(parser, text, finished)}
        chipsOf={chipsOf}
        styles={style}
        rules={rules}
        selectable={selectable}
        onLinkPress={onLinkPress}
      />
    );
  },
);
