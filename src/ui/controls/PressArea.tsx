import type { ComponentType, Ref } from 'react';
import { Pressable, type PressableProps, type View } from 'react-native';

/** In browsers, this is a Pressable with better support for the keyboard and for accessibility states. */
export const PressArea: ComponentType<PressableProps & { ref?: Ref<View> }> = Pressable;
