import type { ReactNode, Ref } from 'react';
import Pdf from 'react-native-pdf';

/** Phones enlarge it with two fingers alone. */
export type PdfViewHandle = { enlarge(factor: number): void };

export type PdfViewProps = {
  ref?: Ref<PdfViewHandle>;
  /** On this device. */
  uri: string;
  /** Between the pages. */
  gap: number;
  /** Which page is looked at, counted from 0. */
  onPage?: (page: number, count: number) => void;
  /** Somebody follows a link. Phones leave links alone. */
  onLink?: (address: string) => void;
  /** It asks for a password, again after a wrong one. Phones count it as failed. */
  onLocked?: (unlock: (password: string) => void, wasTried: boolean) => void;
  /** Not a PDF, or damaged. */
  onError: () => void;
};

/** What reads a PDF can be fetched while the file comes. Phones have it. */
export const fetchPdfReader = (): Promise<unknown> => Promise.resolve();

/** Draws a PDF by itself: Android's web pages can't. Links inside it lead nowhere. */
export const PdfView = ({ uri, gap, onPage, onError }: PdfViewProps): ReactNode => (
  <Pdf
    source={{ uri }}
    fitPolicy={0}
    maxScale={4}
    spacing={gap}
    trustAllCerts={false}
    onPageChanged={(page, count) => onPage?.(page - 1, count)}
    onError={onError}
    style={{ flex: 1, alignSelf: 'stretch', backgroundColor: 'transparent' }}
  />
);
