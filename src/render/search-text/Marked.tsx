import { Platform, type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { Text, type TextProps } from '@/ui/text/Text';
import { SEARCH_MARK_STYLE } from './searchHits';
import { searchMarkPieces } from './searchSnippets';

type MarkedProps = Omit<TextProps, 'children'> & {
  text: string;
  terms: readonly string[];
  /** Where the server has found them. */
  ranges?: readonly (readonly number[])[];
  /** Names of cards, as "[文件]", are put into the user's language. */
  localize?: boolean;
  markStyle?: StyleProp<TextStyle>;
};

/** Browsers go on with the ground of a word where the line was cut off. A line below it ends with the letters. */
const DRAWN_BY_LINE: object = {
  color: SEARCH_MARK_STYLE.color,
  textDecorationLine: 'underline',
  textDecorationColor: SEARCH_MARK_STYLE.backgroundColor,
  textDecorationThickness: '1.25em',
  textDecorationSkipInk: 'none',
  textUnderlineOffset: '-1em',
};
const MARK_STYLE =
  Platform.OS === 'web' ? StyleSheet.create({ mark: DRAWN_BY_LINE }).mark : SEARCH_MARK_STYLE;

/** A text in which what was searched for stands out. */
export const Marked = ({
  text,
  terms,
  ranges,
  localize = false,
  markStyle = MARK_STYLE,
  ...props
}: MarkedProps) => (
  <Text {...props}>
    {searchMarkPieces(text, { ranges, terms, localize }).map(({ text: piece, hit }, place) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: pieces of one line have nothing else to tell them apart
      <Text key={place} style={hit && markStyle}>
        {piece}
      </Text>
    ))}
  </Text>
);
