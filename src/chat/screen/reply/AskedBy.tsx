import { StyleSheet } from 'react-native';
import { useAskerName } from '@/chat/replies/useAskerName';
import { AskedByLine } from '@/computers/in-chat/AskedByLine';
import { space } from '@/ui/theme/scales';

/** In a shared chat, says for whom the assistant asks something of the user. */
export const AskedBy = () => <AskedByLine name={useAskerName()} style={styles.asker} />;

const styles = StyleSheet.create({ asker: { marginBottom: space.sm } });
