export const selectInput = () => {};
