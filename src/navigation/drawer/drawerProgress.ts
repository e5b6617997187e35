import { makeMutable } from 'react-native-reanimated';

/** Where a phone's drawer stands, 0 closed to 1 open. Views slide and fade by it without being drawn anew. */
export const drawerProgress = makeMutable(0);
