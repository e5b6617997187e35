import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type DetailHeaderProps = {
  /** The kind of page, shown while its content is loading. */
  title: string;
  /** Name of the shown item. It appears once the large heading on the page has scrolled away. */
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
          // Screen readers read the page's own heading.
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
