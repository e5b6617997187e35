import { StyleSheet } from 'react-native';

const column = { width: '100%', maxWidth: 800, alignSelf: 'center', paddingHorizontal: 20 } as const;

/** The content of account pages: a form, or a list of entries. */
export const accountLayout = StyleSheet.create({
  form: { ...column, paddingTop: 16, paddingBottom: 48 },
  list: { ...column, paddingBottom: 32 },
});
