import { type Fields, isRecord } from './http';

/** The JSON object of a message; an empty one for anything else. */
export function readMessage(data: unknown): Fields {
  try {
    const message: unknown = JSON.parse(String(data));
    return isRecord(message) ? message : {};
  } catch {
    return {};
  }
}
