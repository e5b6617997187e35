import { makeMutable } from 'react-native-reanimated';

export const drawerProgress = makeMutable(0);
