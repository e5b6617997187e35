import { StyleSheet } from 'react-native';
import { useAskedBy } from '@/chat/replies/useAskedBy';
import { AskerLine } from '@/computers/in-chat/AskerLine';
import { space } from '@/ui/theme/scales';

/** The name of the friend on whose behalf a reply asks something. Their message may be far above. */
export const AskedBy = () => <AskerLine name={useAskedBy()} style={styles.asker} />;

const styles = StyleSheet.create({ asker: { marginBottom: space.sm } });
