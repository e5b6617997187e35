import { View } from 'react-native';
import { PillButton } from '@/ui/controls/PillButton';
import { Sample } from '@/ui/gallery/Sample';
import { CitePopover } from '../citations/CitePopover';
import { citationArtifactIds } from '../citations/citationLinks';
import { useCitePopover } from '../citations/useCitePopover';
import { MarkdownImage } from '../media/MarkdownImage';
import { MarkdownVideo } from '../media/MarkdownVideo';

const id = (number: number) => `e1000000-0000-4000-8000-${String(number).padStart(12, '0')}`;
const cite = (number: number) => `<qelciteg>{"id":"${id(number)}"}</qelciteg>`;
/** Its sources are those that the local service knows. */
const REPLY = `Divers counted 1,250 new colonies on one reef.${cite(1)}${cite(2)} At 26 degrees, young colonies grow by 14 % a year.${cite(3)} You asked before.${cite(4)}`;

/** Sources of a reply, and its pictures and videos. */
export function SourcesSection() {
  const { pages, openCitation, close } = useCitePopover(REPLY);
  return (
    <>
      <Sample title="Sources" row>
        {citationArtifactIds(REPLY).map((key, index) => (
          <PillButton key={key} label={`Source ${index + 1}`} onPress={() => openCitation(key)} />
        ))}
        <CitePopover pages={pages} onClose={close} />
      </Sample>
      <Sample title="Pictures">
        <View>
          <MarkdownImage src="https://pictures.example.com/coast.jpg" alt="A coast" />
          <MarkdownImage src="/api/sandbox/none/files/download?path=gone.jpg" alt="Gone" />
        </View>
      </Sample>
      <Sample title="A video">
        <MarkdownVideo src="https://videos.example.com/clip.mp4?kind=video" />
      </Sample>
    </>
  );
}
