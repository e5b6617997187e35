/*
 * Turns a message into a scheduled routine. The message may start with the app's template, with or
 * without bracketed parts, or just ask for the demo. askedFor splits it into time and task; the
 * script then opens a step, creates the routine and ends the step with the result or the refusal.
 * The answers follow the language of the message.
 */
import { Refusal } from '../../core/http';
import { type WrittenLanguage, writtenLanguage } from '../../core/writtenLanguage';
import { askedSchedule, hasSchedule } from '../../routines/askedSchedule';
import { cadenceWords } from '../../today/digestWords';
import type { Script } from './scene';

/** The start of the app's template for a routine, in each language. */
const REQUESTS = [
  'Create a scheduled task: every',
  '我要创建一个定时任务，每',
  '创建一个定时任务：每',
  '我要建立一個定時任務，每',
  'Crea una tarea programada: cada',
  'Criar uma tarefa agendada: a cada',
  'Buat tugas terjadwal: setiap',
  'Tạo tác vụ đã lên lịch: cứ mỗi',
  'スケジュール済みタスクを作成：',
  '예약된 작업 만들기:',
];
/**
 * The template must open the message, apart from leading blanks; the same sentence further on does
 * not count.
 */
export const asksForRoutine = (prompt: string) =>
  REQUESTS.some((request) => prompt.trimStart().startsWith(request));

const ANSWERS: Readonly<Record<WrittenLanguage, { begins: string; full: string; unclear: string }>> = {
  en: {
    begins: 'I set that up.',
    full: 'There are too many routines already.',
    unclear: "I can't tell when it shall run. Write it like this: every Friday at 18:00, water the plants.",
  },
  'zh-CN': {
    begins: '好的，我来设置。',
    full: '定时任务已经太多了。',
    unclear: '我看不出什么时候执行。可以这样写：每周五18:00，给花浇水。',
  },
  'zh-TW': {
    begins: '好的，我來設定。',
    full: '定時任務已經太多了。',
    unclear: '我看不出什麼時候執行。可以這樣寫：每週五18:00，給花澆水。',
  },
  ja: {
    begins: '設定します。',
    full: 'タスクがすでに多すぎます。',
    unclear: 'いつ実行するのか分かりませんでした。例：毎週金曜日の18:00、植物に水をやる。',
  },
  ko: {
    begins: '설정할게요.',
    full: '예약된 작업이 이미 너무 많습니다.',
    unclear: '언제 실행할지 알 수 없어요. 예: 매주 금요일 18:00, 화분에 물 주기.',
  },
  es: {
    begins: 'Enseguida la configuro.',
    full: 'Ya hay demasiadas tareas programadas.',
    unclear:
      'No entiendo cuándo debe ejecutarse. Escríbelo así: cada viernes a las 18:00, regar las plantas.',
  },
  'pt-BR': {
    begins: 'Vou configurar.',
    full: 'Já há tarefas agendadas demais.',
    unclear:
      'Não entendi quando ela deve ser executada. Escreva assim: toda sexta-feira às 18:00, regar as plantas.',
  },
  id: {
    begins: 'Saya atur sekarang.',
    full: 'Tugas terjadwal sudah terlalu banyak.',
    unclear:
      'Saya tidak tahu kapan tugas ini dijalankan. Tulis seperti ini: setiap Jumat pukul 18:00, siram tanaman.',
  },
  vi: {
    begins: 'Mình thiết lập ngay.',
    full: 'Đã có quá nhiều tác vụ định kỳ.',
    unclear: 'Mình chưa rõ khi nào cần chạy. Hãy viết như sau: thứ sáu hằng tuần lúc 18:00, tưới cây.',
  },
};

/** Time and task from the template's brackets, or from free text. */
function askedFor(prompt: string): { when: string; task: string } {
  // "【Friday at 18:00】【water the plants】" gives the time first and the task second; more brackets
  // are ignored.
  const [when, task] = [...prompt.matchAll(/【([^【】]*)】/g)].map(([, inside]) => inside);
  // A missing or empty second bracket gets the default title.
  if (when !== undefined) return { when, task: task || 'Demo routine' };
  const request = REQUESTS.find((one) => prompt.trimStart().startsWith(one));
  // Reached when the demo phrase chose the script, without a template to read.
  if (!request) return { when: 'day', task: 'Demo routine' };
  const own = prompt.trimStart().slice(request.length).trim();
  // After the template, "Friday at 18:00, water the plants" splits at the first comma into time
  // and task. The separator can be a Chinese or Japanese mark or a line break too. Without one,
  // the whole text serves as both.
  const [, first = own, rest = own] = /^([^,，、。\n]+)[,，、。\n]\s*(.+)$/s.exec(own) ?? [];
  return { when: first, task: rest };
}

export const routine: Script = async ({ say, step, pause, prompt, service, turn }) => {
  const { when, task } = askedFor(prompt);
  // One language serves the fixed answers and the words for the schedule, so the reply does not
  // mix two.
  const language = writtenLanguage(prompt);
  const { begins, full, unclear } = ANSWERS[language];
  // Without a time that can be understood, the reply asks for one.
  if (!prompt.includes('【') && !hasSchedule(when)) return say(unclear);
  await say(`${begins}\n\n`);
  // Opened before the work, so the step is visible during the pause and can end in success or
  // error.
  const saving = step('scheduled_tasks', { action: 'create', title: task });
  await pause(800);
  try {
    // Stands inside the try, so a Refusal thrown while reading the time also ends the step.
    const schedule = askedSchedule(when);
    // The task is both title and prompt. The time zone is left out altogether when the turn has
    // none.
    const { id } = service.routines.create(turn.conversation.ownerId, {
      title: task,
      prompt: task,
      schedule,
      ...(turn.timeZone && { timezone: turn.timeZone }),
    });
    // Called once the routine exists, before the step and the reply report it.
    service.changed();
    saving.end(`Created 「${task}」 (id=${id}).`);
    await say(cadenceWords(schedule, language) ?? '');
  } catch (error) {
    // Only a Refusal is an expected outcome; any other error goes on to the caller.
    if (!(error instanceof Refusal)) throw error;
    // The step keeps the exact reason, while the reply below uses the fixed sentence in the user's
    // language.
    saving.end(String(error.detail), 'error');
    await say(full);
  }
};
