/*
 * Holds text and spacing styles; `leadFirst` only changes the top margin, so it must follow
 * `lead`.
 */
import { StyleSheet } from 'react-native';
import { space } from '@/ui/theme/scales';

export const homeStyles = StyleSheet.create({
  title: { marginTop: 20, marginHorizontal: space.sm, fontSize: 22, lineHeight: 30, fontWeight: '600' },
  lead: { marginTop: 6, marginHorizontal: space.sm, fontSize: 14, lineHeight: 20 },
  leadFirst: { marginTop: 18 },
  group: { marginTop: 20 },
});
