import { StyleSheet } from 'react-native';

const column = { width: '100%', maxWidth: 800, alignSelf: 'center', paddingHorizontal: 20 } as const;

/** The content of account pages: a form with its error line, or a list of entries. */
export const accountLayout = StyleSheet.create({
  form: { ...column, paddingTop: 16, paddingBottom: 48 },
  /** In line with the labels above the fields. */
  error: { marginHorizontal: 16, marginBottom: 16 },
  list: { ...column, paddingBottom: 32 },
});
