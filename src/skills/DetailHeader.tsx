import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type DetailHeaderProps = {
  /** The kind of page, until it is known what it shows. */
  title: string;
  /** What it shows. The page itself says so large, until that is scrolled away. */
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
          // The heading of the page stands below.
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
