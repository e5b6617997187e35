import { SAMPLES } from '../samples/samples';

type OperatorFile = {
  id: string;
  kind: 'attachment' | 'library';
  name: string;
  mime: string;
  content: () => Promise<Uint8Array | string>;
};

const fileId = (number: number) => `f9000000-0000-4000-8000-00000000000${number}`;
const sample = (name: string) => async () => (await SAMPLES.get(name)?.())?.content ?? '';

/** In every chat: a picture, two files for download only, and one too large to show. */
export const OPERATOR_FILES: readonly OperatorFile[] = [
  { id: fileId(1), kind: 'attachment', name: 'coast.jpg', mime: 'image/jpeg', content: sample('coast.jpg') },
  {
    id: fileId(2),
    kind: 'library',
    name: 'harbour & 港口.pdf',
    mime: 'application/pdf',
    content: sample('handbook.pdf'),
  },
  { id: fileId(3), kind: 'library', name: 'boat.svg', mime: 'image/svg+xml', content: sample('boat.svg') },
  {
    id: fileId(4),
    kind: 'attachment',
    name: 'voyage.mp4',
    mime: 'video/mp4',
    content: async () => new Uint8Array(13 * 1024 * 1024),
  },
];

/** An ASCII name for old browsers, and the real one. */
export const dispositionOf = (name: string) =>
  `attachment; filename="${name.replace(/[^\x20-\x7e]|"/g, '_')}"; filename*=UTF-8''${encodeURIComponent(name)}`;
