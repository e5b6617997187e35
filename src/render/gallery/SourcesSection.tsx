import { View } from 'react-native';
import { Sample } from '@/ui/gallery/Sample';
import ChatMarkdown from '../ChatMarkdown';

const id = (number: number) => `e1000000-0000-4000-8000-${String(number).padStart(12, '0')}`;
const cite = (number: number) => `<qelciteg>{"id":"${id(number)}"}</qelciteg>`;
/** Its sources are those that the local service knows. */
const REPLY = `Divers counted 1,250 new colonies on one reef.${cite(1)}${cite(2)} At 26 degrees, young colonies grow by 14 % a year.${cite(3)} You asked before.${cite(4)}`;

const MEDIA = `![A coast](https://pictures.example.com/coast.jpg)

This one is gone: ![Gone](/api/sandbox/none/files/download?path=gone.jpg)

![Waves](https://videos.example.com/clip.mp4?kind=video)`;

/** Sources of a reply, and its pictures and videos. */
export function SourcesSection() {
  return (
    <>
      <Sample title="Sources">
        <View>
          <ChatMarkdown content={REPLY} selectable />
        </View>
      </Sample>
      <Sample title="Pictures and a video">
        <View>
          <ChatMarkdown content={MEDIA} selectable />
        </View>
      </Sample>
    </>
  );
}
