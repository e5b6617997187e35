/*
 * Makes short WAV tones for voice samples and checks uploaded recordings. An upload passes a size
 * limit first and a length limit second, and comes back as a buffer.
 */
import { refuse } from '../core/http';

const RATE = 16_000;
const SHORTEST_SEC = 5;
const LARGEST_BYTES = 30 * 1024 * 1024;
/** The least that compressed, still understandable speech needs. */
const LEAST_BYTES_A_SECOND = 1500;
const WAV_HEADER = 44;

export function toneFile(pitch: number): Buffer<ArrayBuffer> {
  // One and a half seconds give 24,000 samples of two bytes, so the file has 48,044 bytes with its
  // header.
  const count = RATE * 1.5;
  const file = Buffer.alloc(WAV_HEADER + count * 2);
  file.write('RIFF', 0);
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(RATE, 24);
  file.writeUInt32LE(RATE * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36);
  file.writeUInt32LE(count * 2, 40);
  for (let at = 0; at < count; at += 1) {
    // Rises from zero and falls back to it over the whole tone, which avoids a click at either
    // end.
    const swell = Math.sin((Math.PI * at) / count);
    file.writeInt16LE(
      Math.round(3000 * swell * Math.sin((2 * Math.PI * pitch * at) / RATE)),
      WAV_HEADER + at * 2,
    );
  }
  return file;
}

/** The longest possible duration. Only WAV files state it exactly. */
function secondsOf(sound: Buffer): number {
  // Bytes 28 to 31 hold the bytes per second. The length check makes them readable, and `|| 1`
  // avoids dividing by zero.
  const isPlain = sound.length > WAV_HEADER && sound.toString('latin1', 0, 4) === 'RIFF';
  return sound.length / (isPlain ? sound.readUInt32LE(28) || 1 : LEAST_BYTES_A_SECOND);
}

export async function readRecording(file: File): Promise<Buffer> {
  // Checked before the content is copied into a buffer.
  if (file.size > LARGEST_BYTES)
    refuse(413, { code: 'too_large', message: '文件太大 / The file is too large' });
  const sound = Buffer.from(await file.arrayBuffer());
  if (secondsOf(sound) < SHORTEST_SEC) {
    refuse(400, {
      code: 'too_short',
      message: '录音太短，请至少录 5 秒 / The recording is too short. Record at least 5 seconds',
    });
  }
  return sound;
}
