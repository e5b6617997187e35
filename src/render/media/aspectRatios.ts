/** Width divided by height of pictures shown before, so that they take their final size at once. */
const ratios = new Map<string, number>();

export const aspectRatioOf = (src: string) => ratios.get(src);
export const rememberAspectRatio = (src: string, ratio: number) => void ratios.set(src, ratio);
export const forgetAspectRatios = () => ratios.clear();
