import { makeMutable } from 'react-native-reanimated';

/** Position of the drawer on phones, from 0 (closed) to 1 (open). Animated styles read it without a render. */
export const drawerProgress = makeMutable(0);
