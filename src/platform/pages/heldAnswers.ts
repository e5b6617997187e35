/**
 * Within the script that asks for a page: an answer that came too late is held for the next press on the same button, with
 * the numbers that the page had drawn when it asked.
 */
export const HELD_ANSWERS = `
  let held = { answers: [], numbers: [] };
  let used = 0;
  let pressed;
  const placeOf = (part) => {
    const { parentElement: around } = part;
    return around ? [...placeOf(around), Array.from(around.children).indexOf(part)] : [];
  };
  // Gives the numbers that are to be drawn again.
  const hearClick = (event) => {
    const path = event.composedPath();
    const button = path.find((one) => one.matches?.('button, a, input, [role=button]')) ?? path[0];
    pressed = { button, place: placeOf(button) };
    if (button !== held.button || used) held = { answers: [], numbers: [] };
    used = 0;
    const { numbers } = held;
    held.numbers = [];
    return numbers;
  };
  const heldAnswer = (said) => (held.answers[used]?.said === said ? held.answers[used++] : undefined);
  // A score on it may have grown.
  const wordsOn = (button) => button.textContent.replace(/\\d+/g, '0');
  // Many pages draw all their buttons anew with each press.
  const buttonNow = ({ button, place }) => {
    if (button.isConnected) return button;
    const next = place.reduce((part, at) => part?.children[at], document.documentElement);
    return next && wordsOn(next) === wordsOn(button) ? next : undefined;
  };
  const hold = (press, answered, numbers) => {
    const button = press && buttonNow(press);
    held = { answers: [...held.answers.slice(0, used), answered], numbers, button };
    used = 0;
    const ring = { outline: '3px solid #2563eb', outlineOffset: '3px' };
    button?.animate?.([ring, { ...ring, outlineColor: 'transparent' }], { duration: 800, iterations: 4 });
  };`;
