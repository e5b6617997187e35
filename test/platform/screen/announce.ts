export const spoken: string[] = [];

export const announce = (text: string) => void spoken.push(text);
