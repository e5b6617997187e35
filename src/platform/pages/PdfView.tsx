import type { ReactNode } from 'react';
import Pdf from 'react-native-pdf';

export type PdfViewProps = {
  /** On this device. */
  uri: string;
  /** Between the pages. */
  gap: number;
  /** Not a PDF, damaged, or locked by a password. */
  onError: () => void;
};

/** Draws a PDF by itself: Android's web pages can't. Links inside it lead nowhere. */
export const PdfView = ({ uri, gap, onError }: PdfViewProps): ReactNode => (
  <Pdf
    source={{ uri }}
    fitPolicy={0}
    maxScale={4}
    spacing={gap}
    trustAllCerts={false}
    onError={onError}
    style={{ flex: 1, alignSelf: 'stretch', backgroundColor: 'transparent' }}
  />
);
