/** The published types bring Node's timers into the app. */
declare module 'qrcode/lib/core/qrcode' {
  type Modules = { size: number; data: Uint8Array };
  export function create(
    text: string,
    options?: { errorCorrectionLevel?: 'L' | 'M' | 'Q' | 'H' },
  ): {
    modules: Modules;
  };
}
