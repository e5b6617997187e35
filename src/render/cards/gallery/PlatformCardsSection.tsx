import { Sample } from '@/ui/gallery/Sample';
import { CitePopover } from '../../citations/CitePopover';
import { useCitePopover } from '../../citations/useCitePopover';
import { InlinePlatformArtifact } from '../platform/InlinePlatformArtifact';

/** In the order in which the local service numbers them. */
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

const cardId = (number: number) => `ca4d0000-0000-4000-8000-${String(number).padStart(12, '0')}`;

/** Results of other platforms, from the local service. */
export function PlatformCardsSection() {
  const { pages, openPages, close } = useCitePopover('');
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
      <CitePopover pages={pages} onClose={close} />
    </>
  );
}
