import type { ComponentProps } from 'react';
import { View } from 'react-native';
import { Spinner } from '@/ui/controls/Spinner';
import { HiddenText } from '@/ui/text/HiddenText';
import { CardRow } from './CardRow';
import { OpenLabel } from './OpenLabel';

type OpenRowProps = Omit<ComponentProps<typeof CardRow>, 'trailing' | 'busy'> & {
  /** What a press does: heard before the name, and seen at the end. */
  label: string;
  /** Only heard. */
  quiet?: boolean;
  /** It is being opened. */
  opening?: boolean;
};

/** The row of a card that opens something as a whole. */
export const OpenRow = ({ label, quiet = false, opening = false, ...row }: OpenRowProps) => (
  <>
    <HiddenText>{label}</HiddenText>
    <CardRow
      {...row}
      trailing={
        !quiet && (
          <View aria-hidden importantForAccessibility="no-hide-descendants">
            {opening ? <Spinner /> : <OpenLabel label={label} />}
          </View>
        )
      }
    />
  </>
);
