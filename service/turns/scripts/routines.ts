import { Refusal } from '../../core/http';
import { type WrittenLanguage, writtenLanguage } from '../../core/writtenLanguage';
import { askedSchedule } from '../../routines/askedSchedule';
import { cadenceWords } from '../../today/digestWords';
import type { Script } from './scene';

/** How the app's own request for a routine begins, in its languages. */
const REQUESTS = [
  'Create a scheduled task: every',
  '我要创建一个定时任务，每',
  '我要建立一個定時任務，每',
  'Crea una tarea programada: cada',
  'Criar uma tarefa agendada: a cada',
  'Buat tugas terjadwal: setiap',
  'Tạo tác vụ đã lên lịch: cứ mỗi',
  'スケジュール済みタスクを作成：',
  '예약된 작업 만들기:',
];
export const asksForRoutine = (prompt: string) =>
  REQUESTS.some((request) => prompt.trimStart().startsWith(request));

const ANSWERS: Readonly<Record<WrittenLanguage, { begins: string; full: string }>> = {
  en: { begins: 'I set that up.', full: 'There are too many routines already.' },
  'zh-CN': { begins: '好的，我来设置。', full: '定时任务已经太多了。' },
  'zh-TW': { begins: '好的，我來設定。', full: '定時任務已經太多了。' },
  ja: { begins: '設定します。', full: 'タスクがすでに多すぎます。' },
  ko: { begins: '설정할게요.', full: '예약된 작업이 이미 너무 많습니다.' },
  es: { begins: 'Enseguida la configuro.', full: 'Ya hay demasiadas tareas programadas.' },
  'pt-BR': { begins: 'Vou configurar.', full: 'Já há tarefas agendadas demais.' },
  id: { begins: 'Saya atur sekarang.', full: 'Tugas terjadwal sudah terlalu banyak.' },
  vi: { begins: 'Mình thiết lập ngay.', full: 'Đã có quá nhiều tác vụ định kỳ.' },
};

/** Makes the routine that was asked for. */
export const routine: Script = async ({ say, step, pause, prompt, service, turn }) => {
  const [interval = '', task = 'Demo routine'] = [...prompt.matchAll(/【([^【】]*)】/g)].map(
    ([, inside]) => inside,
  );
  const language = writtenLanguage(prompt);
  const { begins, full } = ANSWERS[language];
  await say(`${begins}\n\n`);
  const saving = step('scheduled_tasks', { action: 'create', title: task });
  await pause(800);
  try {
    const schedule = askedSchedule(interval);
    const { id } = service.routines.create(turn.conversation.ownerId, {
      title: task,
      prompt: task,
      schedule,
      ...(turn.timeZone && { timezone: turn.timeZone }),
    });
    service.changed();
    saving.end(`Created 「${task}」 (id=${id}).`);
    await say(cadenceWords(schedule, language) ?? '');
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    saving.end(String(error.detail), 'error');
    await say(full);
  }
};
