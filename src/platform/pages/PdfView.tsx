import { useState } from 'react';
import Pdf from 'react-native-pdf';

type PdfViewProps = {
  /** On this device. */
  uri: string;
  /** Between the pages. */
  gap: number;
  /** Which page is looked at, counted from 0. */
  onPage: (page: number, count: number) => void;
  /** Somebody follows a link. */
  onLink: (address: string) => void;
  /** It asks for a password, again after a wrong one. */
  onLocked: (unlock: (password: string) => void, wasTried: boolean) => void;
  /** Not a PDF, or damaged. */
  onError: () => void;
};

const ASKS_PASSWORD = /^Password required/;

/** Draws a PDF by itself: Android's web pages can't. */
export function PdfView({ uri, gap, onPage, onLink, onLocked, onError }: PdfViewProps) {
  const [{ password, tries }, setKey] = useState({ password: '', tries: 0 });
  const fail = (error: object) => {
    const isLocked = error instanceof Error && ASKS_PASSWORD.test(error.message);
    if (!isLocked) return onError();
    onLocked((next) => setKey({ password: next, tries: tries + 1 }), tries > 0);
  };
  return (
    <Pdf
      // The same wrong password is tried again, too.
      key={tries}
      source={{ uri }}
      password={password}
      fitPolicy={0}
      maxScale={4}
      spacing={gap}
      trustAllCerts={false}
      onPageChanged={(page, count) => onPage(page - 1, count)}
      onPressLink={onLink}
      onError={fail}
      style={{ flex: 1, alignSelf: 'stretch', backgroundColor: 'transparent' }}
    />
  );
}
