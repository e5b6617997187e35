/** Pictures that are built into the app. */
declare module '*.png' {
  const picture: number;
  export default picture;
}
