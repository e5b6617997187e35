/** What the app does for its users beside the screens. Whoever signs in can wait for it. */
export { ViewerScreen } from '@/viewer/screen/ViewerScreen';
export { AppDrawer } from '../drawer/AppDrawer';
export { BesideScreens } from '../navigator/BesideScreens';
