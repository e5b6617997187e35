/*
 * Changes an app in answer to a message that carries a qelapp block, and says so in the language
 * of the message. The script finds the app by the id in the block, then applies a change and
 * reports it, again for as long as new messages have come in meanwhile.
 */
import { changeApp } from '../../apps/records';
import { type WrittenLanguage, writtenLanguage } from '../../core/writtenLanguage';
import type { Script } from './scene';

const ANSWERS: Readonly<Record<WrittenLanguage, { missing: string; begins: string; done: string }>> = {
  en: {
    missing: 'I can’t find that app.',
    begins: 'I am changing the app.',
    done: 'It has a new heading and another colour now.',
  },
  'zh-CN': { missing: '我找不到这个应用。', begins: '正在修改应用。', done: '应用换了新的标题和颜色。' },
  'zh-TW': {
    missing: '我找不到這個應用。',
    begins: '正在修改應用。',
    done: '應用換了新的標題和顏色。',
  },
  ja: {
    missing: 'そのアプリが見つかりません。',
    begins: 'アプリを変更しています。',
    done: '見出しと色を新しくしました。',
  },
  ko: {
    missing: '그 앱을 찾을 수 없습니다.',
    begins: '앱을 수정하고 있습니다.',
    done: '제목과 색상을 새로 바꿨습니다.',
  },
  es: {
    missing: 'No encuentro esa app.',
    begins: 'Estoy cambiando la app.',
    done: 'Ahora tiene otro título y otro color.',
  },
  'pt-BR': {
    missing: 'Não encontro esse app.',
    begins: 'Estou alterando o app.',
    done: 'Agora ele tem outro título e outra cor.',
  },
  id: {
    missing: 'Aplikasi itu tidak ditemukan.',
    begins: 'Saya sedang mengubah aplikasinya.',
    done: 'Judul dan warnanya sudah baru.',
  },
  vi: {
    missing: 'Mình không tìm thấy ứng dụng đó.',
    begins: 'Mình đang sửa ứng dụng.',
    done: 'Ứng dụng đã có tiêu đề và màu mới.',
  },
};

export const editApp: Script = async ({ say, turn, prompt, service }) => {
  // The s flag lets the match run over line breaks. Without a block the id stays undefined and the
  // reply is the "missing" sentence.
  const [, id] = /<qelapp>.*?"id":"([^"]+)"/s.exec(prompt) ?? [];
  // The app must also belong to the owner of the conversation; an id from another account counts
  // as not found.
  const app = service.state.apps.apps.find(
    (one) => one.id === id && one.accountId === turn.conversation.ownerId,
  );
  // The block is cut out first, so that its JSON does not influence which language is detected.
  const { missing, begins, done } = ANSWERS[writtenLanguage(prompt.replace(/<qelapp>.*?<\/qelapp>/s, ''))];
  if (!app) return say(missing);
  await say(begins, 1000);
  // A message sent meanwhile is another change.
  for (let heard = -1; heard < turn.state.steers.length; ) {
    // The count is taken before the change, so a message that arrives during say starts another
    // round. Starting at -1 gives one round even with no steers; two that arrive in the same round
    // share the next one.
    heard = turn.state.steers.length;
    changeApp(app, 'Before the last wish');
    service.changed();
    await say(`\n\n${done}`);
  }
};
