import type { StyleProp, TextStyle } from 'react-native';
import { Text, type TextProps } from '@/ui/text/Text';
import { SEARCH_MARK_STYLE } from './searchHits';
import { type ServerRanges, searchMarkPieces } from './searchSnippets';

type MarkedProps = Omit<TextProps, 'children'> & {
  text: string;
  terms: readonly string[];
  ranges?: ServerRanges;
  /** Translates names of cards such as "[文件]". */
  localize?: boolean;
  markStyle?: StyleProp<TextStyle>;
};

export const Marked = ({
  text,
  terms,
  ranges,
  localize = false,
  markStyle = SEARCH_MARK_STYLE,
  ...props
}: MarkedProps) => (
  <Text {...props}>
    {searchMarkPieces(text, { ranges, terms, localize }).map(({ text: piece, hit }, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: pieces of one line have nothing else to tell them apart
      <Text key={index} style={hit && markStyle}>
        {piece}
      </Text>
    ))}
  </Text>
);
