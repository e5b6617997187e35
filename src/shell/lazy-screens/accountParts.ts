/** Parts of the app that only signed-in users need. */
export { BesideScreens } from '../beside-screens/BesideScreens';
export { CallBelowPage } from '../beside-screens/CallBelowPage';
export { AppDrawer } from '../drawer/AppDrawer';
