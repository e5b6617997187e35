import type { GestureResponderEvent } from 'react-native';

const keep = (event: GestureResponderEvent) => event.stopPropagation();

/** Stops touches from reaching the surrounding views, such as the message that contains a form. */
export const keepTouch = { onTouchStart: keep, onTouchEnd: keep };
