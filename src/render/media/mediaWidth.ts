import { useWindowDimensions } from 'react-native';

const WIDEST = 320;
const PART_OF_WINDOW = 0.72;

export const useMediaWidth = () => Math.min(useWindowDimensions().width * PART_OF_WINDOW, WIDEST);
