import { type CSSProperties, memo } from 'react';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { CodeFrameProps, CodeHeaderProps } from './CodeFrame';
import { blockColours } from './highlightColours';
import { useCodeActions } from './useCodeActions';

/** The page's own elements: a long reply holds dozens of these. */
export function CodeFrame({ children, ...header }: CodeFrameProps) {
  const look = blockColours[useTheme().scheme];
  return (
    <div style={{ ...styles.block, backgroundColor: look.body, borderColor: look.border }}>
      <Header {...header} />
      {children}
    </div>
  );
}

const Header = memo(({ label, readCode, deckConversationId }: CodeHeaderProps) => {
  const { scheme, colors, fontScale } = useTheme();
  const look = blockColours[scheme];
  const tones = { plain: look.label, strong: colors.accent, failed: look.failed };
  return (
    <div
      style={{
        ...styles.header,
        background: look.header,
        color: look.label,
        fontSize: 12 * fontScale,
        lineHeight: 1.3,
      }}
    >
      <span style={styles.language}>{label}</span>
      {useCodeActions(readCode, deckConversationId).map((action, place) => (
        <button
          key={String(place)}
          type="button"
          disabled={action.disabled}
          onClick={action.onPress}
          style={{ ...styles.action, color: tones[action.tone] }}
        >
          {action.label}
        </button>
      ))}
    </div>
  );
});

const styles = {
  block: { border: '1px solid', borderRadius: 8, margin: '8px 0', overflow: 'hidden' },
  header: {
    display: 'flex',
    alignItems: 'center',
    minHeight: 32,
    padding: '0 4px 0 12px',
    userSelect: 'none',
  },
  language: { flex: 1, overflow: 'hidden', textOverflow: 'ellipsis', whiteSpace: 'nowrap' },
  action: { padding: 8, border: 0, borderRadius: 6, background: 'none', font: 'inherit', cursor: 'pointer' },
} as const satisfies Record<string, CSSProperties>;
