/** A property of a page whose frame is shrunk, and its questions with it: that many times larger they are to be. */
export const SHRUNK_BY = '--duriv-shrunk-by';

/**
 * Within a script that comes before those of a page: `showQuestion` asks in a window inside it. `boxes` are those that
 * nobody has closed yet, the first of which is seen. Until then all that waits for its time in the page waits on.
 */
export const QUESTION_BOX = `
  // A browser stops a page while it asks: a game would go on behind the question.
  const { setTimeout } = window;
  const boxes = [];
  const late = new Map();
  const timers = { setTimeout: 'clearTimeout', setInterval: 'clearInterval', requestAnimationFrame: 'cancelAnimationFrame' };
  for (const [name, ending] of Object.entries(timers)) {
    const begin = window[name].bind(window);
    const end = window[ending].bind(window);
    window[name] = (act, ...rest) => {
      const run = (...given) => {
        if (!boxes.length) act(...given);
        else if (name !== 'setInterval') late.set(ending + id, () => run(...given));
      };
      const id = begin(typeof act === 'function' ? run : act, ...rest);
      return id;
    };
    window[ending] = (id) => {
      late.delete(ending + id);
      end(id);
    };
  }
  const goOn = () => {
    // The page may end some of them first.
    for (const [id, run] of late) setTimeout(() => late.delete(id) && run());
  };

  // The colours and sizes of the page are made for its own ground.
  const control = 'all: revert; box-sizing: border-box; min-height: 44px; border-radius: 12px; font: inherit; color: #222; ';
  const showQuestion = (content, buttons, hear) => {
    const box = document.createElement('dialog');
    box.style.cssText = 'background: #fff; margin: auto; border: 0; border-radius: 16px; padding: 20px; font: 16px/1.5 system-ui, sans-serif; zoom: var(${SHRUNK_BY}, 1)';
    box.innerHTML = '<form method="dialog"><p style="all: revert; font: inherit; color: #222; margin: 0 0 16px; white-space: pre-wrap"></p></form>';
    box.querySelector('p').append(...content);
    for (const input of box.querySelectorAll('input'))
      input.style.cssText = control + 'background: #fff; border: 1px solid #bbb; padding: 0 12px; width: 100%; margin-top: 8px';
    for (const name of buttons) {
      const button = Object.assign(document.createElement('button'), { textContent: name, value: name });
      button.style.cssText = control + 'background: #eee; border: 0; padding: 0 16px; min-width: 64px; margin-right: 8px';
      box.firstChild.append(button);
    }
    // Escape closes only this, and no page takes its answer for a form of its own.
    for (const type of ['keydown', 'submit']) box.addEventListener(type, (event) => event.stopPropagation());
    box.addEventListener('close', () => {
      box.remove();
      // Chromium gives it back the field that had the keys, but no letter gets into that one until it has them anew.
      const field = document.activeElement;
      if (field?.matches(':read-write')) {
        field.blur();
        field.focus({ preventScroll: true });
      }
      boxes.shift();
      boxes[0]?.showModal();
      hear?.(box.returnValue === 'OK');
      setTimeout(goOn);
    });
    document.documentElement.append(box);
    // The key that has led to it would press its button, too.
    if (window.event?.type === 'keydown') window.event.preventDefault();
    // What was told before a question is read first.
    if (boxes.push(box) === 1) box.showModal();
  };`;
