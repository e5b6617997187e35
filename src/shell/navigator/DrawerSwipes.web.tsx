import { View, type ViewProps } from 'react-native';

/** A browser opens the drawer by its button: the library of gestures comes only after the first screen. */
export const DrawerSwipes = ({ on: _, ...view }: ViewProps & { on: boolean }) => <View {...view} />;
