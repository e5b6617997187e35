import type { GestureResponderEvent } from 'react-native';

const keep = (event: GestureResponderEvent) => event.stopPropagation();

/** Keeps touches from the surrounding views, for example from the message that contains a form. */
export const keepTouch = { onTouchStart: keep, onTouchEnd: keep };
