import { StyleSheet } from 'react-native';
import { useAskedBy } from '@/chat/replies/useAskedBy';
import { AskerLine } from '@/computers/in-chat/AskerLine';
import { space } from '@/ui/theme/scales';

/** Says above what a reply needs of the user when a friend wants it: their question may stand far above. */
export const AskedBy = () => <AskerLine name={useAskedBy()} style={styles.asker} />;

const styles = StyleSheet.create({ asker: { marginBottom: space.sm } });
