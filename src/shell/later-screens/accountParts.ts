/** What the app does for its users beside the screens. Whoever signs in can wait for it. */
export { BesideScreens } from '../beside-screens/BesideScreens';
export { CallBelowPage } from '../beside-screens/CallBelowPage';
export { AppDrawer } from '../drawer/AppDrawer';
