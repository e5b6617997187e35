/** What games and quizzes ask at their end, in the languages of the app. "Try again?" alone may be about a lost connection. */
const QUESTIONS = [
  /\b(?:play|start|begin|take)\b[^.!?]*\b(?:again|over|anew|once more|one more time)\b/,
  /\b(?:re(?:start|play|take|match)|(?:new|another|one more) (?:game|round|match|quiz))\b/,
  /\b(?:game over|score|you (?:won|win|lost|lose|died))\b.*\bagain\b|(?:^|[.!?]\s*)again\?/,
  /再[来來]一|再玩|再[战戰]|重玩|重[来來]|重[开開]|重新(?:[开開]始|[来來]|挑[战戰]|[测測]|答|[游遊])|新(?:的)?(?:一[局轮輪盘盤]|[游遊][戏戲])/,
  /(?:[游遊][戏戲][结結]束|得分|[输輸]了|[赢贏]了).*再[试試]/,
  /もう(?:一|1)(?:度|回|局|戦)(?:プレイ|遊|やり|やる|挑戦|始め|[?？])|再プレイ|再挑戦|リスタート|最初から|新しいゲーム/,
  /다시 ?(?:시작|플레이|도전|하|할|한)|한 ?[번판] ?더|재시작|재도전|새 ?게임|새로 시작/,
  /(?:jugar|empezar|comenzar) (?:de nuevo|otra vez)|volver a (?:jugar|empezar|comenzar)|reiniciar|nueva partida|nuevo juego|otra (?:partida|ronda)|revancha/,
  /(?:jogar|começar) (?:de novo|novamente|outra vez)|recomeçar|nova partida|novo jogo|outra (?:partida|rodada)|revanche/,
  /main lagi|mulai (?:lagi|ulang|dari awal)|ulangi (?:permainan|kuis|game)|(?:permainan|game) baru/,
  /chơi (?:lại|nữa|tiếp)|bắt đầu lại|làm lại|ván (?:mới|nữa)|trò chơi mới/,
];

/** Whoever agrees to one wants the page as it was when it began. */
export const PLAYS_AGAIN = new RegExp(QUESTIONS.map(({ source }) => source).join('|'), 'i');
