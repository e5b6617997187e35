/*
 * Shows a reply with citations, files sent with a message, and pictures and a video inside
 * markdown. The sample data is built once, when the module loads, and goes either to
 * `ChatMarkdown` as text or to `BubbleAttachments` as blocks. Small helpers give ids and file
 * addresses one form, so a new sample needs just a number or a file name.
 */
import { View } from 'react-native';
import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import { Sample } from '@/ui/gallery/Sample';
import { ChatMarkdown } from '../ChatMarkdown';
import { BubbleAttachments } from '../media/BubbleAttachments';

/**
 * Padding keeps the last group at twelve digits: 3 becomes 000000000003, and 12 would become
 * 000000000012.
 */
const id = (number: number) => `e1000000-0000-4000-8000-${String(number).padStart(12, '0')}`;
const cite = (number: number) => `<qelciteg>{"id":"${id(number)}"}</qelciteg>`;
/**
 * Two citations stand side by side after the first sentence, and a single one follows each of the
 * others.
 */
const REPLY = `Divers counted 1,250 new colonies on one reef.${cite(1)}${cite(2)} At 26 degrees, young colonies grow by 14 % a year.${cite(3)} You asked before.${cite(4)}`;

/**
 * Covers a picture in its own paragraph, one within a sentence, and a video written in the syntax
 * of a picture.
 */
const MEDIA = `![A coast](https://pictures.example.com/coast.jpg)

This one is gone: ![Gone](/api/sandbox/none/files/download?path=gone.jpg)

![Waves](https://videos.example.com/clip.mp4?kind=video)`;

/**
 * The path is encoded as a whole, slash included: 'coast.jpg' gives `uploads%2Fcoast.jpg`.
 * Otherwise an `&` in a name would cut the parameter short.
 */
const file = (name: string) =>
  `/api/sandbox/c0000000-0000-4000-8000-000000000004/files/download?path=${encodeURIComponent(`uploads/${name}`)}`;
const picture = (name: string): AttachmentBlock => ({
  type: 'image',
  src: file(name),
  name,
  sandboxPath: name,
});
const video: AttachmentBlock = { type: 'video', src: file('walk.mp4'), name: 'walk.mp4', sandboxPath: 'x' };
/**
 * One file serves as twelve pictures. The index makes each address and name different, and `&` is
 * right because `file` has already begun the query.
 */
const MANY = Array.from(
  { length: 12 },
  (_, index): AttachmentBlock => ({
    type: 'image',
    src: `${file('coast.jpg')}&copy=${index}`,
    name: `coast ${index}.jpg`,
  }),
);
const FILES: readonly AttachmentBlock[] = [
  picture('coast.jpg'),
  picture('expired.jpg'),
  video,
  { type: 'attachment', name: 'report.pdf', href: file('report.pdf'), file_path: 'report.pdf', size: 48_000 },
  { type: 'audio', name: 'voice.mp3', src: file('voice.mp3'), sandboxPath: 'voice.mp3', dur: 3 },
];

export function SourcesSection() {
  return (
    <>
      <Sample title="Sources">
        <View>
          <ChatMarkdown content={REPLY} selectable />
        </View>
      </Sample>
      <Sample title="What was sent with a message">
        <BubbleAttachments blocks={FILES} voiceText="What do you hear?" onVoiceLongPress={() => {}} />
      </Sample>
      <Sample title="Many pictures">
        <BubbleAttachments blocks={MANY} />
      </Sample>
      <Sample title="Pictures and a video">
        <View>
          <ChatMarkdown content={MEDIA} selectable />
        </View>
      </Sample>
    </>
  );
}
