import { useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { parseUrl } from '@/lib/parseUrl';
import { siteEnd } from '@/lib/siteEnd';
import { readUriPart } from '@/lib/uriPart';
import { openAddress } from '@/platform/network/openAddress';
import { serviceAddress } from '@/render/links/shareViewerLinks';
import { useFullNotice } from '@/ui/text/useFullNotice';
import { PageBar } from '../PageBar';
import { addressInSight, LONGEST_IN_SIGHT } from './addressInSight';

const OPENED = /^(?:https?|mailto|tel):$/;

/** Other mail links only name somebody. */
const LETTER = /^mailto:.*[?&]body=[^&]/i;

/**
 * A link in a document opens in the browser, or begins a mail or call, and only once somebody has seen where it leads.
 * `onSent`: it takes along what was written.
 */
export function useLinkBar(onSent?: () => void) {
  const { t } = useTranslation();
  const [link, setLink] = useState<URL | null>(null);
  const [sent, setSent] = useState('');
  const tellWhenFull = useFullNotice(LONGEST_IN_SIGHT);
  const close = () => setLink(null);
  return {
    /** `ofForm`: it takes along what was filled in, and that is seen. */
    offer(address: string, ofForm = false) {
      const target = parseUrl(address);
      if (!target || !OPENED.test(target.protocol) || serviceAddress(target.href)) return;
      // Anybody on the way could read what was filled in.
      if (ofForm && target.protocol === 'http:') return;
      const filledIn = ofForm ? addressInSight(target.href) : '';
      const isInSight = filledIn.length <= LONGEST_IN_SIGHT;
      if (!isInSight) tellWhenFull(filledIn);
      setLink(isInSight ? target : null);
      setSent(filledIn);
    },
    bar: link && (
      <PageBar
        role="link"
        text={[
          link.hostname ? t('files.openLink', { host: siteEnd(link.hostname) }) : readUriPart(link.pathname),
          sent,
        ]
          .filter(Boolean)
          .join('\n')}
        onPress={() => {
          close();
          openAddress(link.href).catch(() => {});
          if (sent || LETTER.test(link.href)) onSent?.();
        }}
        onClose={close}
      />
    ),
  };
}
