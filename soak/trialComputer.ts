/** The computer that trials control, and the size of its screen. */
export const COMPUTER = 'device-mac';
export const PICTURE = { width: 1280, height: 800 };

/** A text field and a box on its desktop, as fractions of the screen. */
export const FIELD = { x: 0.3, y: 0.28 };
export const BOX = { x: 0.13, y: 0.65 };
