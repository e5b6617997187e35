import type { ComponentType, Ref } from 'react';
import { Pressable, type PressableProps, type View } from 'react-native';

/** A Pressable that supports the keyboard and accessibility states in browsers, too. */
export const PressArea: ComponentType<PressableProps & { ref?: Ref<View> }> = Pressable;
