/*
 * Answers speech with text in two ways: a whole recording in one request, or a socket that reports
 * words while sound arrives. On the socket, binary messages are sound and text messages are
 * control, of which `end` asks for the final transcript and closes the connection.
 */
import { Hono } from 'hono';
import { mayUseAi } from '../account/phoneGate';
import { accountOfToken } from '../account/sessions';
import type { ApiEnv } from '../core/http';
import type { Service } from '../core/service';
import { readMessage } from '../core/socketMessages';
import { bytesOf, createDictation, isLoud, saidIn } from './dictation';

export function speechRoutes(service: Service) {
  const routes = new Hono<ApiEnv>();

  routes.post('/audio/transcribe', async (c) => {
    mayUseAi(c);
    const form = await c.req.formData();
    const audio = form.get('audio');
    // A missing field or one that isn't a file counts as empty sound, which gives an empty text.
    const sound = audio instanceof Blob ? Buffer.from(await audio.arrayBuffer()) : Buffer.alloc(0);
    const language = String(form.get('language') ?? '');
    return c.json({ text: isLoud(sound) ? saidIn(language) : '' });
  });

  routes.get(
    '/audio/stream',
    service.upgradeWebSocket((c) => {
      const account = accountOfToken(service.state.account, c.req.query('token') ?? '');
      const speaker = createDictation(c.req.query('language') ?? '');
      return {
        onOpen(_, socket) {
          if (!account) socket.close(1008, 'Not authenticated');
        },
        onMessage({ data }, socket) {
          const tell = (text: string, isFinal: boolean) =>
            socket.send(JSON.stringify({ type: 'transcript', text, is_final: isFinal }));
          if (typeof data !== 'string') {
            speaker.hear(bytesOf(data));
            // Partial texts replace each other instead of adding up: after 8,000 loud bytes the
            // text has 3 letters, after 16,000 it has 6.
            if (speaker.soFar()) tell(speaker.soFar(), false);
            return;
          }
          if (readMessage(data).type !== 'end') return;
          tell(speaker.finish(), true);
          socket.close(1000);
        },
      };
    }),
  );
  return routes;
}
