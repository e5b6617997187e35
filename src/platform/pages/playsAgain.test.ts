/*
 * Tries the pattern on questions from the end of a game or quiz, and on ones that share words with
 * them but ask about something else.
 */
import { PLAYS_AGAIN } from './playsAgain';

// "Try again?" counts after "Game over!", but not after "Connection lost."
test.each([
  ['X wins! Play again?', true],
  ['Game over! Your score: 12. Try again?', true],
  ['Congratulations! Start a new game?', true],
  ['测验结束！你的得分是 2/2。要再来一次吗？', true],
  ['遊戲結束，要重新開始嗎？', true],
  ['ゲームオーバー！もう一度プレイしますか？', true],
  ['게임 종료! 다시 시작하시겠습니까?', true],
  ['¡Ganaste! ¿Quieres jugar de nuevo?', true],
  ['Fim de jogo! Jogar novamente?', true],
  ['Kamu menang! Main lagi?', true],
  ['Bạn thắng! Chơi lại không?', true],
  ['Connection lost. Try again?', false],
  ['Stock is low. Order more?', false],
  ['Saved. One more?', false],
  ['上传失败，要重新上传吗？', false],
  ['업로드 실패. 다시 시도할까요?', false],
])('%s', (question, expected) => {
  expect(PLAYS_AGAIN.test(question)).toBe(expected);
});
