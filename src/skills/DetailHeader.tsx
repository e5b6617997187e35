import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type DetailHeaderProps = {
  /** Shown while the content is loading. */
  title: string;
  /** Appears once the page's large heading has scrolled out of view. */
  name?: string;
  scrolled: boolean;
  right?: ReactNode;
};

export function DetailHeader({ title, name, scrolled, right }: DetailHeaderProps) {
  const { font } = useTheme();
  if (name === undefined) return <ScreenHeader title={title} titleAlign="left" divider={false} />;
  return (
    <ScreenHeader
      titleAlign="left"
      divider={scrolled}
      right={right}
      center={
        scrolled && (
          // Hidden from screen readers, which already read the page's own heading.
          <Text aria-hidden numberOfLines={1} style={[font.title, styles.name]}>
            {name}
          </Text>
        )
      }
    />
  );
}

const styles = StyleSheet.create({
  name: { alignSelf: 'stretch', marginHorizontal: 4, fontSize: 17, fontWeight: '600' },
});
