import { useWindowDimensions } from 'react-native';

const MAX_WIDTH = 320;
const SHARE_OF_WINDOW = 0.72;

export const useMediaWidth = () => Math.min(useWindowDimensions().width * SHARE_OF_WINDOW, MAX_WIDTH);
