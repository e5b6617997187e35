import { View, type ViewProps } from 'react-native';

/** Browsers open the drawer by its button, so the gesture library isn't loaded before the first screen. */
export const DrawerSwipes = ({ on: _, ...view }: ViewProps & { on: boolean }) => <View {...view} />;
