import type { ComponentType } from 'react';
import { TextInput } from 'react-native';
import type { TextInputProps } from './Text';

/** A field for several lines. Phones make it as high as its text. */
export const AreaInput: ComponentType<TextInputProps> = TextInput;
