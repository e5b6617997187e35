import type { ComponentType, Ref } from 'react';
import { Pressable, type PressableProps, type View } from 'react-native';

/** What can be pressed, without a look of its own. */
export const PressArea: ComponentType<PressableProps & { ref?: Ref<View> }> = Pressable;
