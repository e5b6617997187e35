import type { ComponentType, Ref } from 'react';
import { Pressable, type PressableProps, type View } from 'react-native';

/** A pressable without styles of its own. */
export const PressArea: ComponentType<PressableProps & { ref?: Ref<View> }> = Pressable;
