/*
 * Checks where the selection count fits at common widths, using labels of several languages, the
 * longest of which decide.
 */
import { roomForMiddle, roomForWords } from './roomForMiddle';

test.each([
  [360, 'in the middle', '99 selected', ['Select all', 'Deselect all']],
  [360, 'in the middle', '已选择 99 项', ['全选', '取消全选']],
  [390, 'between the buttons', '99 selecionados', ['Selecionar tudo', 'Desmarcar tudo']],
  [390, 'between the buttons', '99 dipilih', ['Pilih semua', 'Batalkan semua pilihan']],
  [320, 'between the buttons', '99 selecionados', ['Selecionar tudo', 'Desmarcar tudo']],
  [320, 'as a number', '99 seleccionados', ['Seleccionar todo', 'Deseleccionar todo']],
])('in %i points, the count stands %s: %s', (width, place, text, labels) => {
  // Matters only if the middle is too narrow. A bar exactly as wide as needed still fits.
  const between = width < roomForWords(text, labels) ? 'as a number' : 'between the buttons';
  expect(width < roomForMiddle(text, labels) ? between : 'in the middle').toBe(place);
});
