export const onMemoryWarning = (_listener: () => void) => () => {};
