/*
 * Holds the measures and styles that the drawer's rows and headings share.
 */
import { StyleSheet } from 'react-native';

export const ROW_HEIGHT = 40;

/**
 * The row's padding, icon and gap: 10 + 24 + 10 = 44, so chats in a folder begin below its name.
 */
const FOLDER_INDENT = 44;

export const drawerStyles = StyleSheet.create({
  row: {
    minHeight: ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: 8,
  },
  inFolder: { paddingLeft: FOLDER_INDENT },
  icon: { width: 24, height: 24, alignItems: 'center', justifyContent: 'center' },
  label: { flexShrink: 1, fontSize: 16 },
  grow: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center' },
  heading: { fontSize: 13, fontWeight: '600' },
});
