import { ScrollView } from 'react-native';
import type { SidewaysScrollProps } from './SidewaysScroll';

export type { SidewaysScrollProps } from './SidewaysScroll';

export const SidewaysScroll = (props: SidewaysScrollProps) => <ScrollView {...props} horizontal />;
