/*
 * Checks that the name keeps the URI's ending in lower case while the MIME type depends on the
 * service, and that both fall back to m4a for URIs without an ending.
 */
import { recordingFile } from './recordingTypes';

test.each([
  ['dictation', 'file:///takes/take.WAV?x=1', 'take.wav', 'audio/wav'],
  ['dictation', 'file:///takes/a.3gp', 'take.3gp', 'audio/3gpp'],
  ['library', 'file:///takes/a.3gp', 'take.3gp', 'audio/m4a'],
  ['calls', 'file:///clips/a.MOV#t=1', 'take.mov', 'video/quicktime'],
  ['calls', 'content://media/audio/123', 'take.m4a', 'audio/m4a'],
  ['dictation', 'content://com.example.files/audio/123', 'take.m4a', 'audio/m4a'],
] as const)('%s of %s', (service, uri, name, mime) => {
  expect(recordingFile(uri, 'take', service)).toEqual({ uri, name, mime });
});
