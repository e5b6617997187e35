/**
 * What browsers refuse a page in such a frame happens inside it: its questions, and copying. A question can't wait there
 * for its answer, so what led to it is done once more when somebody has said yes.
 */
export const REFUSED_IN_FRAME = `<script>{
  const answers = new Map();
  const asking = (kind, unanswered) => (message = '', given = '') => {
    const question = kind + message;
    const answer = answers.get(question);
    if (answers.delete(question)) return answer;
    const cause = window.event;
    const place = cause?.target;
    const box = document.createElement('dialog');
    box.style.cssText = 'margin: auto; border: 0; border-radius: 16px; padding: 20px; font: 16px/1.5 system-ui, sans-serif';
    box.innerHTML = '<form method="dialog"><p style="margin: 0 0 16px; white-space: pre-wrap"></p><p style="margin: 0 0 16px"><input></p>'
      + '<button value="yes" style="min-width: 80px; min-height: 44px">OK</button> <button value="" style="min-width: 44px; min-height: 44px">✕</button></form>';
    const [words, typed] = box.querySelectorAll('p');
    const field = typed.firstChild;
    words.textContent = message;
    field.value = given;
    if (kind !== 'prompt') typed.remove();
    if (kind === 'alert') box.querySelector('[value=""]').remove();
    // Escape closes only this.
    box.addEventListener('keydown', (event) => event.stopPropagation());
    box.addEventListener('close', () => {
      box.remove();
      if (kind === 'alert' || box.returnValue !== 'yes') return;
      answers.set(question, kind === 'prompt' ? field.value : true);
      place?.dispatchEvent(new cause.constructor(cause.type, cause));
    });
    document.documentElement.append(box);
    box.showModal();
    return unanswered;
  };
  window.alert = asking('alert');
  window.confirm = asking('confirm', false);
  window.prompt = asking('prompt', null);
  const writeText = async (text) => {
    const field = document.createElement('textarea');
    field.value = text;
    document.documentElement.append(field);
    field.select();
    document.execCommand('copy');
    field.remove();
  };
  Object.defineProperty(navigator, 'clipboard', { value: { writeText } });
  // Whoever only asks for these would stop with an error. Pages that don't find them do without, or have another way.
  delete window.indexedDB;
  delete Navigator.prototype.serviceWorker;
}</script>`;
