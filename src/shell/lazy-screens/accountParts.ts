// The parts around the screens that need an account. Browsers load them after the first screen.
export { BesideScreens } from '../beside-screens/BesideScreens';
export { CallBelowPage } from '../beside-screens/CallBelowPage';
export { AppDrawer } from '../drawer/AppDrawer';
