/*
 * Holds the shared page column of account screens: full width, centred, at most 800 wide.
 */
import { StyleSheet } from 'react-native';

const column = { width: '100%', maxWidth: 800, alignSelf: 'center', paddingHorizontal: 20 } as const;

export const accountLayout = StyleSheet.create({
  form: { ...column, paddingTop: 16, paddingBottom: 48 },
  error: { marginHorizontal: 16, marginBottom: 16 },
  list: { ...column, paddingBottom: 32 },
});
