import { View, type ViewProps } from 'react-native';

/**
 * Browsers open the drawer by its button. Without this import, the gesture library loads after the first
 * screen.
 */
export const DrawerSwipes = ({ on: _, ...view }: ViewProps & { on: boolean }) => <View {...view} />;
