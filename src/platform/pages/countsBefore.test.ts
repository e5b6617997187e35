import { COUNTS_IN } from './countsBefore';

const countsIn = new Function('text', `${COUNTS_IN} return countsIn(text);`);

test.each([
  'apples -= 1; ',
  'apples--; draw(); if (',
  'guests.push(field.value); if (',
  'state.items[id].left += 1;',
  'cups.value = Number(cups.value) + 1; ',
  'round = round + 1;',
  'isOpen = !isOpen; ',
  'const item = items.find(({ id }) => id === wanted); item.left -= 1; if (',
])('what is done before a question would count twice: %s', (text) => {
  expect(countsIn(`() => { ${text}`)).toBe(true);
});

test.each([
  '',
  "const name = field.value.trim(); if (!name) return; status.textContent = 'Saving'; if (!",
  "let words = 'Delete:'; for (let i = 0; i < items.length; i++) words += items[i]; if (",
  'const names = []; for (const one of items) names.push(one.name); if (',
  'if (score === 10 && score >= most) return; total = sum(items); if (',
])('what may be done once more: %s', (text) => {
  expect(countsIn(`() => { ${text}`)).toBe(false);
});
