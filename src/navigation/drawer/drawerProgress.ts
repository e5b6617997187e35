import { makeMutable } from 'react-native-reanimated';

/** The drawer's position on screen: 0 is closed, 1 is open. */
export const drawerProgress = makeMutable(0);
