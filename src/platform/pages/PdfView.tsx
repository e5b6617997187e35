import { useState } from 'react';
import Pdf from 'react-native-pdf';

type PdfViewProps = {
  uri: string;
  gap: number;
  /** Shows between the pages. */
  backgroundColor: string;
  /** `page` is counted from 0. */
  onPage: (page: number, count: number) => void;
  onLink: (address: string) => void;
  /** The PDF needs a password. `wasTried`: the last password was wrong. */
  onLocked: (unlock: (password: string) => void, wasTried: boolean) => void;
  onError: () => void;
};

const PASSWORD_REQUIRED = /^Password required/;

export function PdfView({ uri, gap, backgroundColor, onPage, onLink, onLocked, onError }: PdfViewProps) {
  const [{ password, tries }, setUnlocking] = useState({ password: '', tries: 0 });
  const handleError = (error: object) => {
    const isLocked = error instanceof Error && PASSWORD_REQUIRED.test(error.message);
    if (!isLocked) return onError();
    onLocked((next) => setUnlocking({ password: next, tries: tries + 1 }), tries > 0);
  };
  return (
    <Pdf
      // Remounts for each try, even with the same password.
      key={tries}
      source={{ uri }}
      password={password}
      // 0: pages are as wide as the view.
      fitPolicy={0}
      maxScale={4}
      spacing={gap}
      trustAllCerts={false}
      onPageChanged={(page, count) => onPage(page - 1, count)}
      onPressLink={onLink}
      onError={handleError}
      style={{ flex: 1, alignSelf: 'stretch', backgroundColor }}
    />
  );
}
