/** What a screen reader would have said since the test began to look. */
export const announced: string[] = [];

export const announce = (text: string) => void announced.push(text);
