import { Hono } from 'hono';
import { mayUseAi } from '../account/phoneGate';
import { accountOfToken } from '../account/sessions';
import { type ApiEnv, isRecord } from '../core/http';
import type { Service } from '../core/service';

/** Nothing here understands speech: any sound is taken for these words. */
const SAID = { zh: '今天港口有多少艘船？', en: 'How many boats are in the harbour today?' };
const saidIn = (language: string) => (language.startsWith('zh') ? SAID.zh : SAID.en);

const LOUD = 300;
const BYTES_A_STEP = 8000;

function isLoud(pcm: Buffer): boolean {
  for (let at = 0; at + 1 < pcm.length; at += 2) if (Math.abs(pcm.readInt16LE(at)) > LOUD) return true;
  return false;
}

export function speechRoutes(service: Service) {
  const routes = new Hono<ApiEnv>();

  routes.post('/audio/transcribe', async (c) => {
    mayUseAi(c);
    const form = await c.req.formData();
    const audio = form.get('audio');
    const sound = audio instanceof Blob ? Buffer.from(await audio.arrayBuffer()) : Buffer.alloc(0);
    const language = String(form.get('language') ?? '');
    return c.json({ text: isLoud(sound) ? saidIn(language) : '' });
  });

  routes.get(
    '/audio/stream',
    service.upgradeWebSocket((c) => {
      const account = accountOfToken(service.state.account, c.req.query('token') ?? '');
      const words = saidIn(c.req.query('language') ?? '');
      let heard = 0;
      return {
        onOpen(_, socket) {
          if (!account) socket.close(1008, 'Not authenticated');
        },
        onMessage({ data }, socket) {
          const tell = (text: string, isFinal: boolean) =>
            socket.send(JSON.stringify({ type: 'transcript', text, is_final: isFinal }));
          if (typeof data !== 'string') {
            const pcm = data instanceof Blob ? Buffer.alloc(0) : Buffer.from(new Uint8Array(data));
            if (isLoud(pcm)) heard += pcm.length;
            const length = Math.ceil((heard / BYTES_A_STEP) * 3);
            if (length) tell(words.slice(0, length), false);
            return;
          }
          let message: unknown = null;
          try {
            message = JSON.parse(data);
          } catch {
            return;
          }
          if (!isRecord(message) || message.type !== 'end') return;
          tell(heard ? words : '', true);
          socket.close(1000);
        },
      };
    }),
  );
  return routes;
}
