import { crc32 } from 'node:zlib';
import type { TurnState } from './turnState';

/** Lengths and checksums of the texts that a client already has. */
export type ResumeProof = Readonly<Record<string, unknown>>;

const checksum = (text: string) => crc32(Buffer.from(text, 'utf16le')).toString(16);

/** How many characters of a text the client has, if the checksum matches. */
function held(text: string, length: unknown, crc: unknown): number {
  const count = Number(length);
  return count > 0 && count <= text.length && checksum(text.slice(0, count)) === crc ? count : 0;
}

/** The state without the text that the client already has; offsets tell where the rest starts. */
export function resumeDelta(state: TurnState, proof: ResumeProof) {
  if (proof.have_session !== state.session_id) return state;
  const text = held(state.partial_content, proof.have_text_len, proof.have_text_crc);
  const thinking = held(state.thinking_summary, proof.have_thinking_len, proof.have_thinking_crc);
  return {
    ...state,
    ...(text > 0 && { partial_content: state.partial_content.slice(text), partial_offset: text }),
    ...(thinking > 0 && {
      thinking_summary: state.thinking_summary.slice(thinking),
      thinking_summary_offset: thinking,
    }),
  };
}
