/** Width divided by height of pictures shown before, so that they take their final size at once. */
const shapes = new Map<string, number>();

export const shapeOf = (src: string) => shapes.get(src);
export const noteShape = (src: string, shape: number) => void shapes.set(src, shape);
export const forgetPictureShapes = () => shapes.clear();
