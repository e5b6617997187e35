import type { ComponentProps } from 'react';
import { View } from 'react-native';
import { Spinner } from '@/ui/controls/Spinner';
import { ScreenReaderText } from '@/ui/text/ScreenReaderText';
import { CardRow } from './CardRow';
import { OpenLabel } from './OpenLabel';

type OpenRowProps = Omit<ComponentProps<typeof CardRow>, 'trailing' | 'busy'> & {
  label: string;
  /** Hides the label; screen readers still read it. */
  quiet?: boolean;
  opening?: boolean;
};

export const OpenRow = ({ label, quiet = false, opening = false, ...row }: OpenRowProps) => (
  <>
    <ScreenReaderText>{label}</ScreenReaderText>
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
