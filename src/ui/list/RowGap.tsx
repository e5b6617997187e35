import { StyleSheet, View } from 'react-native';
import { space } from '../theme/scales';

/**
 * The space between the messages of a FlatList, as its `ItemSeparatorComponent`. With a `gap` in the content's
 * style, the list would draw all rows when the part that it draws ends in one.
 */
export const RowGap = () => <View style={styles.gap} />;

/** The same between cards. A list's header and footer get `cardGap` as a padding. */
export const CardGap = () => <View style={styles.cardGap} />;

export const cardGap = space.sm;

const styles = StyleSheet.create({ gap: { height: space.lg }, cardGap: { height: cardGap } });
