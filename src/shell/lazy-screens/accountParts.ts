export { BesideScreens } from '../beside-screens/BesideScreens';
export { CallBelowPage } from '../beside-screens/CallBelowPage';
export { AppDrawer } from '../drawer/AppDrawer';
