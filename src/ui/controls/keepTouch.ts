import type { GestureResponderEvent } from 'react-native';

const keep = (event: GestureResponderEvent) => event.stopPropagation();

/** For a view whose touches mean nothing to what lies around it, as a form inside a message. */
export const keepTouch = { onTouchStart: keep, onTouchEnd: keep };
