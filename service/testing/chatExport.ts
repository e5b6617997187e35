import { zipSync } from 'fflate';

type Said = readonly string[];

/** A chat in the format of the official export: a tree of messages with an abandoned branch. */
const exported = (title: string, said: Said, place: number) => {
  const at = Date.UTC(2025, 5, 1) / 1000 + place * 60;
  const nodes = said.map((text, index) => [
    `m${index}`,
    {
      id: `m${index}`,
      parent: index ? `m${index - 1}` : 'root',
      message: {
        author: { role: index % 2 ? 'assistant' : 'user' },
        create_time: at + index,
        content: { content_type: 'text', parts: [text] },
        metadata: {},
      },
    },
  ]);
  const left = {
    id: 'left',
    parent: 'root',
    message: { author: { role: 'user' }, content: { parts: ['Never mind'] } },
  };
  return {
    title,
    id: `chat-${title}`,
    create_time: at,
    current_node: `m${said.length - 1}`,
    mapping: { root: { id: 'root', message: null, parent: null }, left, ...Object.fromEntries(nodes) },
  };
};

/** An export with these chats by title, split over numbered files as newer ones are. */
export function chatExport(chats: Readonly<Record<string, Said>>, ballast = 0): Buffer {
  const files = Object.entries(chats).map(([title, said], place): [string, Uint8Array] => [
    `export/conversations-${String(place).padStart(3, '0')}.json`,
    Buffer.from(JSON.stringify([exported(title, said, place)])),
  ]);
  return Buffer.from(
    zipSync({ ...Object.fromEntries(files), 'export/photo.dat': [new Uint8Array(ballast), { level: 0 }] }),
  );
}
