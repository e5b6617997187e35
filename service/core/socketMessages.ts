import { type Fields, isRecord } from './http';

/** The JSON record that a socket brought; anything else counts as an empty one. */
export function readMessage(data: unknown): Fields {
  try {
    const message: unknown = JSON.parse(String(data));
    return isRecord(message) ? message : {};
  } catch {
    return {};
  }
}
