import { makeMutable } from 'react-native-reanimated';

/** 0 is closed, 1 is open. Shared with the UI thread, which animates it. */
export const drawerProgress = makeMutable(0);
