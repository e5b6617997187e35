import { StyleSheet, View } from 'react-native';
import { space } from '../theme/scales';

/**
 * The space between the messages of a FlatList, as its `ItemSeparatorComponent`. FlatList doesn't measure a
 * `gap` in the content's style: scrolled to such a gap, it would render all rows.
 */
export const RowGap = () => <View style={styles.gap} />;

/** The space between cards. A list's header and footer get `CARD_GAP` as a padding. */
export const CardGap = () => <View style={styles.cardGap} />;

export const CARD_GAP = space.sm;

const styles = StyleSheet.create({ gap: { height: space.lg }, cardGap: { height: CARD_GAP } });
