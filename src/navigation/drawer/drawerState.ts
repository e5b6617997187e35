import { Dimensions } from 'react-native';
import {
  cancelAnimation,
  Easing,
  makeMutable,
  ReduceMotion,
  type WithSpringConfig,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { ImpactFeedbackStyle, impactAsync } from '@/platform/screen/haptics';
import { keyboard } from '@/platform/screen/keyboard';
import { createDrawer, type DrawerPort } from './drawerMachine';
import { type Motion, widthOfDrawer } from './drawerMotion';
import { skipNextClick } from './skipNextClick';

/** Where the drawer stands, 0 closed to 1 open. Views slide and fade by it without being drawn anew. */
export const drawerProgress = makeMutable(0);

export const drawerWidth = () => widthOfDrawer(Dimensions.get('window').width);

const SETTLE_SPRING = {
  damping: 26,
  stiffness: 240,
  mass: 0.9,
  overshootClamping: true,
  reduceMotion: ReduceMotion.Never,
} satisfies WithSpringConfig;

function animate(target: 0 | 1, motion: Motion, onEnd: () => void) {
  const ended = (finished?: boolean) => {
    'worklet';
    if (finished) scheduleOnRN(onEnd);
  };
  drawerProgress.value =
    motion.kind === 'spring'
      ? withSpring(target, { ...SETTLE_SPRING, velocity: motion.velocity }, ended)
      : withTiming(
          target,
          {
            duration: motion.duration,
            easing: motion.easing === 'out' ? Easing.out(Easing.cubic) : Easing.in(Easing.cubic),
          },
          ended,
        );
}

let nextStart: ReturnType<typeof requestAnimationFrame> = 0;

const port: DrawerPort = {
  start(...animation) {
    cancelAnimationFrame(nextStart);
    // A panel that opens is only now being drawn: without the wait most of its way would be over by then.
    nextStart = requestAnimationFrame(() => animate(...animation));
  },
  stop() {
    cancelAnimationFrame(nextStart);
    cancelAnimation(drawerProgress);
    return drawerProgress.value;
  },
  set(position) {
    drawerProgress.value = position;
  },
};

const drawer = createDrawer(port, {
  width: drawerWidth,
  now: Date.now,
  dismissKeyboard: keyboard.dismiss,
  tap: () => impactAsync(ImpactFeedbackStyle.Light),
});

export const drawerStore = drawer.store;
export const openDrawer = drawer.open;
export const closeDrawer = drawer.close;
export const closeDrawerFromBack = drawer.closeFromBack;
export const drawerClosedByBackWithin = drawer.closedByBackWithin;

let opensWithNextPage = false;
/** For a way that leads to the chats: the list of them shows beside the page that comes next. */
export const openDrawerWithNextPage = () => {
  opensWithNextPage = true;
};
/** Asked once for every page. */
export function takeDrawerWish(): boolean {
  const wanted = opensWithNextPage;
  opensWithNextPage = false;
  return wanted;
}

export const isDrawerOpen = () => drawer.store.get().open;
export const pressSidebar = drawer.press;
export const setDrawerDockable = drawer.setDockable;
export function beginDrawerDrag(takenAt?: number) {
  skipNextClick();
  drawer.beginDrag(takenAt);
}
export const dragDrawer = drawer.drag;
export const endDrawerDrag = drawer.endDrag;
export const cancelDrawerDrag = drawer.cancelDrag;
export const onDrawerReveal = drawer.onReveal;
