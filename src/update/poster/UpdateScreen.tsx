import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';

export type PosterAction = {
  readonly label: string;
  /** Without it the button can't be pressed. */
  readonly onPress?: () => void;
  /** From 0 to 1: turns the button into a progress bar. */
  readonly progress?: number;
};

export type UpdateScreenProps = {
  mode: 'download' | 'install' | 'required' | 'store';
  title: string;
  caption?: string;
  body?: string;
  notes?: readonly string[];
  primary?: PosterAction;
  secondary?: PosterAction;
  link?: PosterAction;
  footnote?: string;
  close?: PosterAction;
  /** It gives way to the new version. */
  leaving?: boolean;
  /** While downloading: from 0 to 1, anything else when it can't be told. */
  readProgress?: () => unknown;
  complete?: boolean;
};

/** The page that every kind of update shows. */
export function UpdateScreen({ title, caption, link, leaving }: UpdateScreenProps) {
  return (
    <View aria-modal style={styles.page}>
      {!leaving && (
        <View style={styles.panel}>
          <Text accessibilityRole="header" style={styles.title}>
            {title}
          </Text>
          {caption && <Text style={styles.caption}>{caption}</Text>}
          {link && (
            <Touchable onPress={link.onPress} style={styles.link}>
              <Text style={styles.caption}>{link.label}</Text>
            </Touchable>
          )}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { ...StyleSheet.absoluteFill, justifyContent: 'flex-end', backgroundColor: '#15151a' },
  panel: { padding: 24, paddingBottom: 34, gap: 12 },
  title: { color: '#ffffff', fontSize: 24, fontWeight: '600' },
  caption: { color: '#d8d8de', fontSize: 15 },
  link: { minHeight: 44, alignItems: 'center', justifyContent: 'center' },
});
