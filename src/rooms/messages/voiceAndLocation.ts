import { id, number, record, text } from '@/lib/readers';
import { jsonBody, writeBlock } from '@/render/markup/replyMarkup';

export type RoomVoiceNote = {
  /** The id of the attachment with the recording. */
  att: string;
  /** In seconds. */
  dur: number;
  /** The transcript; "" if there is none yet. */
  text: string;
  transcript_id?: string;
};
export type RoomLocation = { lat: number; lng: number; name: string; addr: string };

const MAX_VOICE_SECONDS = 120;
const MAX_TRANSCRIPT_LENGTH = 2000;

const voiceBody = record({ att: id }, { dur: number, text, transcript_id: text });
const placeBody = record({ lat: number, lng: number }, { name: text, addr: text });

const durationOf = (seconds: number | null | undefined) =>
  Math.min(Math.max(seconds || 1, 1), MAX_VOICE_SECONDS);

/**
 * Reads the JSON of a message like `<qelvoice>{"att": "…"}</qelvoice>`. Undefined if the message contains anything
 * else: then somebody typed the tags by hand.
 */
function readSingleBlock(body: string, name: string): unknown {
  const [opening, closing] = [`<${name}>`, `</${name}>`];
  const block = body.trimEnd();
  if (!block.startsWith(opening) || !block.endsWith(closing)) return undefined;
  return jsonBody(block.slice(opening.length, -closing.length));
}

export function parseVoiceMsg(body: string): RoomVoiceNote | null {
  const note = voiceBody(readSingleBlock(body, 'qelvoice'));
  if (!note) return null;
  return {
    att: note.att,
    dur: durationOf(note.dur),
    text: note.text ?? '',
    ...(note.transcript_id && { transcript_id: note.transcript_id }),
  };
}

export const voiceBodyOf = ({ att, dur, text: words, transcript_id }: RoomVoiceNote): string =>
  writeBlock('qelvoice', {
    att,
    dur: durationOf(dur),
    text: words.slice(0, MAX_TRANSCRIPT_LENGTH),
    ...(transcript_id && { transcript_id }),
  });

export function parseLocMsg(body: string): RoomLocation | null {
  const place = placeBody(readSingleBlock(body, 'qelloc'));
  if (!place || !(Math.abs(place.lat) <= 90 && Math.abs(place.lng) <= 180)) return null;
  return { lat: place.lat, lng: place.lng, name: place.name ?? '', addr: place.addr ?? '' };
}
