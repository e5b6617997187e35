/**
 * Generates a small lighthouse as a binary glTF file. Stacked round sections are computed as bare
 * triangles, each with its own colour, and then packed into one JSON chunk and one binary chunk. A
 * section's place in the list links everything that belongs to it: its accessor, buffer view and
 * material all use that index, so these lists must keep the same order.
 */
type Corner = readonly [number, number, number];

/**
 * The number of segments around the tower. Each gives three triangles, so a section has 24 * 3 * 3
 * = 216 corners.
 */
const ROUND = 24;

/** The side of a tower between two heights, and its top. */
function ring(low: number, lowRadius: number, high: number, highRadius: number): Corner[] {
  // Height is the second coordinate, since y points up in glTF. Index 24 comes back to the angle
  // of index 0, which closes the ring.
  const corner = (index: number, radius: number, height: number): Corner => {
    const angle = (index / ROUND) * 2 * Math.PI;
    return [Math.cos(angle) * radius, height, Math.sin(angle) * radius];
  };
  return Array.from({ length: ROUND }, (_, index): Corner[] => {
    const [a, b] = [corner(index, lowRadius, low), corner(index + 1, lowRadius, low)];
    const [c, d] = [corner(index, highRadius, high), corner(index + 1, highRadius, high)];
    // Two triangles for the side and one from the upper edge to the centre of the top; there is no
    // bottom. The order of the corners makes the faces look outwards, and swapping two of them
    // would turn a triangle inside out.
    return [a, c, b, b, c, d, c, [0, high, 0], d];
  }).flat();
}

const PARTS = [
  { colour: [0.45, 0.45, 0.47], corners: ring(-0.2, 1.1, 0, 1.1) },
  { colour: [0.8, 0.12, 0.1], corners: ring(0, 0.7, 1, 0.6) },
  { colour: [0.95, 0.95, 0.92], corners: ring(1, 0.6, 2, 0.5) },
  { colour: [0.8, 0.12, 0.1], corners: ring(2, 0.5, 3, 0.4) },
  { colour: [0.98, 0.8, 0.3], corners: ring(3, 0.3, 3.5, 0.3) },
  { colour: [0.2, 0.2, 0.25], corners: ring(3.5, 0.45, 4, 0.02) },
];

/**
 * Chunks must end on a multiple of four bytes: 10 bytes get 2 more, 8 get none. JSON is filled
 * with spaces so that it still parses; the floats need no filling.
 */
const padded = (bytes: Buffer, filler: number) =>
  Buffer.concat([bytes, Buffer.alloc((4 - (bytes.length % 4)) % 4, filler)]);

/**
 * The length counts the content alone, without these eight bytes.
 */
function chunk(type: string, bytes: Buffer): Buffer {
  const head = Buffer.alloc(8);
  head.writeUInt32LE(bytes.length);
  head.write(type, 4, 'latin1');
  return Buffer.concat([head, bytes]);
}

export function lighthouse(): Buffer {
  const buffers = PARTS.map(({ corners }) => Buffer.from(Float32Array.from(corners.flat()).buffer));
  // Rounded to 32 bits like the stored floats. Otherwise a limit such as 1.1 would differ slightly
  // from the value in the buffer, and validators compare the two.
  const bounds = (corners: readonly Corner[], pick: (...values: number[]) => number) =>
    [0, 1, 2].map((axis) => Math.fround(pick(...corners.map((corner) => corner[axis] ?? 0))));
  // A section takes 216 * 12 = 2592 bytes, so the third begins at 5184.
  const offsets = buffers.map((_, index) =>
    buffers.slice(0, index).reduce((sum, { length }) => sum + length, 0),
  );
  const description = {
    asset: { version: '2.0' },
    scene: 0,
    scenes: [{ nodes: [0] }],
    nodes: [{ mesh: 0 }],
    meshes: [{ primitives: PARTS.map((_, index) => ({ attributes: { POSITION: index }, material: index })) }],
    materials: PARTS.map(({ colour }) => ({
      pbrMetallicRoughness: { baseColorFactor: [...colour, 1], metallicFactor: 0, roughnessFactor: 0.8 },
    })),
    accessors: PARTS.map(({ corners }, index) => ({
      bufferView: index,
      componentType: 5126,
      count: corners.length,
      type: 'VEC3',
      min: bounds(corners, Math.min),
      max: bounds(corners, Math.max),
    })),
    bufferViews: buffers.map(({ length }, index) => ({
      buffer: 0,
      byteOffset: offsets[index],
      byteLength: length,
    })),
    buffers: [{ byteLength: buffers.reduce((sum, { length }) => sum + length, 0) }],
  };
  const content = Buffer.concat([
    chunk('JSON', padded(Buffer.from(JSON.stringify(description)), 0x20)),
    chunk('BIN\0', Buffer.concat(buffers)),
  ]);
  // Magic word, format version 2 and the length of the whole file, these twelve bytes included.
  const head = Buffer.alloc(12);
  head.write('glTF', 'latin1');
  head.writeUInt32LE(2, 4);
  head.writeUInt32LE(content.length + 12, 8);
  return Buffer.concat([head, content]);
}
