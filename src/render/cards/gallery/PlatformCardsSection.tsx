import { Sample } from '@/ui/gallery/Sample';
import { CitePopover } from '../../citations/CitePopover';
import type { CitationGroups } from '../../citations/citationSources';
import { useCitePopover } from '../../citations/useCitePopover';
import { InlinePlatformArtifact } from '../platform/InlinePlatformArtifact';

/** The local service numbers its sample cards in this order. */
const CARDS = [
  'One result',
  'Results of the web',
  'Products',
  'Places',
  'A person and videos',
  'A video that plays here',
  'Flights',
  'Prepared actions',
  'A home',
  'Pictures',
  'Texts',
  'Code',
];

const NO_GROUPS: CitationGroups = new Map();

const cardId = (number: number) => `ca4d0000-0000-4000-8000-${String(number).padStart(12, '0')}`;

export function PlatformCardsSection() {
  const { shown, openPages, close } = useCitePopover('', NO_GROUPS);
  return (
    <>
      {CARDS.map((title, index) => (
        <Sample key={title} title={title}>
          <InlinePlatformArtifact
            artifactId={cardId(index + 1)}
            context="The lighthouse has 112 steps."
            onOpenSource={openPages}
          />
        </Sample>
      ))}
      <CitePopover shown={shown} onClose={close} />
    </>
  );
}
