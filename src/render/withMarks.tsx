import type { ReactNode } from 'react';
import { byForeignSigns } from '@/lib/falseSigns';
import { Text } from '@/ui/text/Text';
import type { ThemeColors } from '@/ui/theme/palettes';

/** More of them would hold up a phone: then all of the text stands on that ground. */
const MOST_PARTS = 500;

/** What only looks like signs of a command stands on a ground of its own. */
export function withMarks(text: string, { warning }: ThemeColors, inParts = byForeignSigns): ReactNode[] {
  const parts = inParts(text);
  return (parts.length > MOST_PARTS ? ['', text] : parts).map((part, place) =>
    place % 2 === 0 ? (
      part
    ) : (
      // biome-ignore lint/suspicious/noArrayIndexKey: parts of a text that doesn't change
      <Text key={place} style={{ backgroundColor: `${warning}55` }}>
        {part}
      </Text>
    ),
  );
}
