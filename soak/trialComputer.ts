/** The computer that trials control, and its picture. */
export const COMPUTER = 'device-mac';
export const PICTURE = { width: 1280, height: 800 };

/** What lies on its desktop, in parts of the picture. */
export const FIELD = { x: 0.3, y: 0.28 };
export const BOX = { x: 0.13, y: 0.65 };
