/** Fonts that are built into the app. */
declare module '*.ttf' {
  const font: number;
  export default font;
}
