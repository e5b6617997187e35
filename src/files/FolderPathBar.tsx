import { useRef } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { SidewaysScroll } from '@/ui/controls/SidewaysScroll';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { briefPath, folderTrail } from './folderPaths';

type FolderPathBarProps = {
  /** The name of the top folder. */
  name: string;
  /** "reports/2026": the open folder, "" for the top one. */
  path: string;
  /** Replaces the name of the open folder. */
  title?: string;
  onOpen: (path: string) => void;
};

export function FolderPathBar({ name, path, title, onOpen }: FolderPathBarProps) {
  const { colors } = useTheme();
  const scroller = useRef<ScrollView>(null);
  const crumbs = [{ name, path: '' }, ...folderTrail(path)];
  return (
    <SidewaysScroll
      ref={scroller}
      showsHorizontalScrollIndicator={false}
      onContentSizeChange={() => scroller.current?.scrollToEnd({ animated: false })}
      style={styles.trail}
      contentContainerStyle={styles.content}
    >
      {crumbs.map((crumb, index) => (
        <View key={crumb.path} style={styles.crumb}>
          {index > 0 && <Ionicons name="chevron-forward" size={14} color={colors.textFaint} />}
          {crumb.path === path ? (
            <Text accessibilityRole="header" style={[styles.name, styles.current, { color: colors.text }]}>
              {briefPath(title || crumb.name)}
            </Text>
          ) : (
            <Touchable onPress={() => onOpen(crumb.path)} hitSlop={6} style={styles.link}>
              <Text style={[styles.name, { color: colors.textDim }]}>{briefPath(crumb.name)}</Text>
            </Touchable>
          )}
        </View>
      ))}
    </SidewaysScroll>
  );
}

const styles = StyleSheet.create({
  trail: { flexGrow: 0, alignSelf: 'stretch' },
  content: { alignItems: 'center', minHeight: 40, paddingHorizontal: 16 },
  crumb: { flexDirection: 'row', alignItems: 'center' },
  link: { minHeight: 40, justifyContent: 'center' },
  name: { fontSize: 14, lineHeight: 20, paddingHorizontal: 4 },
  current: { fontWeight: '600' },
});
