import { use, useEffect, useRef, useState } from 'react';
import { PillButton } from '@/ui/controls/PillButton';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { SelectedTextButtonsProps } from './SelectedTextButtons';
import { MessageTextSelectionContext } from './textSelectionContext';

export type { SelectedTextButtonsProps } from './SelectedTextButtons';

const HEIGHT = 36;
const GAP = 8;

type Selected = { text: string; rowKey: string; top: number; left: number };
type RowAt = SelectedTextButtonsProps['rowAt'];

function selectedText(frame: Element | null | undefined, rowAt: RowAt): Selected | null {
  const selection = getSelection();
  if (!selection?.rangeCount || selection.isCollapsed || !frame) return null;
  const range = selection.getRangeAt(0);
  const text = selection.toString().trim();
  const isOfMessage =
    frame.contains(range.startContainer) && range.startContainer.parentElement?.closest('.selectable');
  const rowKey = isOfMessage ? rowAt(range) : null;
  if (!text || rowKey === null) return null;
  const [line, area] = [range.getBoundingClientRect(), frame.getBoundingClientRect()];
  if (line.bottom < area.top || line.top > area.bottom) return null;
  const above = line.top - area.top - HEIGHT - GAP;
  const top = above > 0 ? above : Math.min(line.bottom - area.top + GAP, area.height - HEIGHT - GAP);
  return { text, rowKey, top, left: Math.max(GAP, line.left - area.left) };
}

/** Browsers have no selection menu that could be extended, so the buttons appear beside the selection. */
export function SelectedTextButtons({ rowAt }: SelectedTextButtonsProps) {
  const menu = use(MessageTextSelectionContext);
  const { colors } = useTheme();
  const [selected, setSelected] = useState<Selected | null>(null);
  const container = useRef<HTMLDivElement>(null);
  const latestRowAt = useRef(rowAt);
  latestRowAt.current = rowAt;
  useEffect(() => {
    let isSelecting = false;
    const updateSelected = () =>
      setSelected(isSelecting ? null : selectedText(container.current?.parentElement, latestRowAt.current));
    const startSelecting = () => {
      isSelecting = true;
    };
    const endSelecting = () => {
      isSelecting = false;
      updateSelected();
    };
    // On phones, dragging the ends of a selection fires no touch events.
    const followSelection = () => {
      if (getSelection()?.isCollapsed) setSelected(null);
      else if (!isSelecting) updateSelected();
    };
    document.addEventListener('pointerdown', startSelecting);
    document.addEventListener('pointerup', endSelecting);
    document.addEventListener('pointercancel', endSelecting);
    document.addEventListener('selectionchange', followSelection);
    // Captures the scrolling of code blocks, too, so that the buttons follow the text.
    document.addEventListener('scroll', updateSelected, { capture: true, passive: true });
    return () => {
      document.removeEventListener('pointerdown', startSelecting);
      document.removeEventListener('pointerup', endSelecting);
      document.removeEventListener('pointercancel', endSelecting);
      document.removeEventListener('selectionchange', followSelection);
      document.removeEventListener('scroll', updateSelected, { capture: true });
    };
  }, []);

  const more = typeof menu?.more === 'function' ? menu.more(selected?.rowKey ?? null) : menu?.more;
  const actOnSelection = (action: () => void) => () => {
    action();
    getSelection()?.removeAllRanges();
  };
  return (
    <div
      ref={container}
      style={{
        position: 'absolute',
        top: selected?.top,
        left: GAP,
        right: GAP,
        display: 'flex',
        pointerEvents: 'none',
      }}
    >
      {menu && selected && (
        <>
          {/* Starts at the selected words, and moves left where the buttons would leave the screen. */}
          <div style={{ flex: `0 1 ${selected.left - GAP}px` }} />
          {/* Keeps the selection, which a press on a button would clear before the click. */}
          <div
            style={{ display: 'flex', flexShrink: 0, gap: GAP / 2, pointerEvents: 'auto' }}
            onMouseDown={(event) => event.preventDefault()}
          >
            <PillButton
              primary
              label={menu.label}
              onPress={actOnSelection(() => menu.onSelect(selected.text, selected.rowKey))}
            />
            {more?.map(({ label, onPress }) => (
              <PillButton
                key={label}
                label={label}
                onPress={actOnSelection(() => onPress(selected.rowKey))}
                style={{ backgroundColor: colors.surfaceHi }}
              />
            ))}
          </div>
        </>
      )}
    </div>
  );
}
