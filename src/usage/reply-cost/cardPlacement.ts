/**
 * Computes the position of the credit card from the button, the card's height and the window with
 * its safe areas.
 */
const MAX_WIDTH = 280;
const WINDOW_MARGIN = 10;
const BUTTON_GAP = 6;

export type Box = { x: number; y: number; width: number; height: number };
type Window = { width: number; height: number; top: number; bottom: number };

/** Above the button if there is room, otherwise below. Without a button, at the bottom of the window. */
export function placeCreditCard(button: Box | null, cardHeight: number, window: Window) {
  const width = Math.min(MAX_WIDTH, window.width - 2 * WINDOW_MARGIN);
  // The top at which the card just clears the bottom inset: 844 - 34 - 120 - 10 = 680 for a card
  // 120 high.
  const lowest = window.height - window.bottom - cardHeight - WINDOW_MARGIN;
  if (!button) return { width, left: (window.width - width) / 2, top: lowest };
  // Centred on the button, then pushed inside the margins: in a window 390 wide, a middle of 352
  // asks for a left of 212 and gets 100.
  const middle = button.x + button.width / 2;
  const above = button.y - cardHeight - BUTTON_GAP;
  const below = Math.min(button.y + button.height + BUTTON_GAP, lowest);
  return {
    width,
    left: Math.max(WINDOW_MARGIN, Math.min(middle - width / 2, window.width - width - WINDOW_MARGIN)),
    top: above >= window.top + WINDOW_MARGIN ? above : below,
  };
}
