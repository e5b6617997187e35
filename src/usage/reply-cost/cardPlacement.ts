const WIDTH = 280;
const RIM = 10;
const GAP = 6;

export type Box = { x: number; y: number; width: number; height: number };
type Window = { width: number; height: number; top: number; bottom: number };

export function placeCreditCard(button: Box, cardHeight: number, window: Window) {
  const width = Math.min(WIDTH, window.width - 2 * RIM);
  const middle = button.x + button.width / 2;
  const above = button.y - cardHeight - GAP;
  const below = Math.min(button.y + button.height + GAP, window.height - window.bottom - cardHeight - RIM);
  return {
    width,
    left: Math.max(RIM, Math.min(middle - width / 2, window.width - width - RIM)),
    top: above >= window.top + RIM ? above : below,
  };
}
