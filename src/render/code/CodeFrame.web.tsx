import { memo } from 'react';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { addPageStyles } from '../addPageStyles';
import type { CodeFrameProps, CodeHeaderProps } from './CodeFrame';
import { blockColors } from './highlightColors';
import { useCodeActions } from './useCodeActions';

const looksOf = (scheme: keyof typeof blockColors) => {
  const { body, border, header, label } = blockColors[scheme];
  return `
.code-${scheme} { --code-body: ${body}; --code-header: ${header}; --code-label: ${label}; border-color: ${border}; }`;
};

// Code runs from left to right, even inside Arabic text.
addPageStyles(`
.code-block { direction: ltr; background: var(--code-body); border: 1px solid; border-radius: 8px; margin: 8px 0; overflow: hidden; }
.code-header { background: var(--code-header); color: var(--code-label); display: flex; align-items: center; min-height: 32px; padding: 0 4px 0 12px; line-height: 1.3; user-select: none; }
.code-header > span { flex: 1; overflow: hidden; text-overflow: ellipsis; white-space: nowrap; }
.code-header > button { padding: 8px; border: 0; border-radius: 6px; background: none; color: inherit; font: inherit; cursor: pointer; }
${looksOf('light')}${looksOf('dark')}`);

/**
 * Plain HTML elements, because they render faster than React Native's and a long reply has dozens of code
 * blocks.
 */
export function CodeFrame({ children, ...header }: CodeFrameProps) {
  return (
    <div className={`code-block code-${useTheme().scheme}`}>
      <Header {...header} />
      {children}
    </div>
  );
}

const Header = memo(({ label, readCode, deckConversationId }: CodeHeaderProps) => {
  const { scheme, colors, fontScale } = useTheme();
  const tones = { plain: undefined, strong: colors.accent, failed: blockColors[scheme].failed };
  return (
    <div className="code-header" style={{ fontSize: 12 * fontScale }}>
      <span>{label}</span>
      {useCodeActions(readCode, deckConversationId).map((action, index) => (
        <button
          key={String(index)}
          type="button"
          disabled={action.disabled}
          onClick={action.onPress}
          style={{ color: tones[action.tone] }}
        >
          {action.label}
        </button>
      ))}
    </div>
  );
});
