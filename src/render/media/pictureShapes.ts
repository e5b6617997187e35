/** Width over height of the pictures that replies have shown: drawn anew, they take their place at once. */
const shapes = new Map<string, number>();

export const shapeOf = (src: string) => shapes.get(src);
export const noteShape = (src: string, shape: number) => void shapes.set(src, shape);
export const forgetPictureShapes = () => shapes.clear();
