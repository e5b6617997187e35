import type { WSContext, WSEvents } from 'hono/ws';
import type { Fields } from '../core/http';
import { readMessage } from '../core/socketMessages';
import type { Browsers } from './browsers';
import type { CloudBrowser } from './cloudBrowser';
import { takeInput } from './takeInput';

const NOT_ALLOWED = 1008;
const CUT = 1012;

export function controlSocket(browsers: Browsers, browser: CloudBrowser | null): WSEvents {
  let told: Fields = {};
  let isTaking = false;
  let leave = () => {};

  const say = (socket: WSContext, message: Fields) => socket.send(JSON.stringify(message));
  function news(state: Fields): Fields {
    const changes = Object.entries(state).filter(
      ([name, value]) => JSON.stringify(value) !== JSON.stringify(told[name]),
    );
    told = state;
    return Object.fromEntries(changes);
  }

  return {
    onOpen(_, socket) {
      if (!browser) return socket.close(NOT_ALLOWED, 'No such browser');
      const { line, joinSocket } = browsers;
      const leaveSockets = joinSocket(() => {
        browser.release();
        socket.close(CUT, 'Cut');
      });
      // The focus may also be moved by the page or by another user.
      const leaveBrowser = browser.onChange(() => {
        const { editable_focused } = browser.state();
        if (isTaking || editable_focused === told.editable_focused) return;
        told = { ...told, editable_focused };
        say(socket, { type: 'state', editable_focused: editable_focused ?? false });
      });
      leave = () => {
        leaveSockets();
        leaveBrowser();
      };
      told = { editable_focused: browser.state().editable_focused };
      if (line.getsReady) say(socket, { type: 'ready' });
    },
    onMessage({ data }, socket) {
      const { type, id, events } = readMessage(data);
      if (type === 'ping' && browsers.line.answersPings) say(socket, { type: 'pong' });
      if (type !== 'input' || !browser) return;
      isTaking = true;
      const { active, accepted, ...state } = takeInput(browsers, browser, events);
      isTaking = false;
      say(socket, { type: 'state', id, active, accepted, ...news(state) });
    },
    onClose() {
      leave();
      browser?.release();
    },
  };
}
