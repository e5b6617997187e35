import { StyleSheet } from 'react-native';
import { useAskedBy } from '@/chat/replies/useAskedBy';
import { AskedByLine } from '@/computers/in-chat/AskedByLine';
import { space } from '@/ui/theme/scales';

export const AskedBy = () => <AskedByLine name={useAskedBy()} style={styles.asker} />;

const styles = StyleSheet.create({ asker: { marginBottom: space.sm } });
