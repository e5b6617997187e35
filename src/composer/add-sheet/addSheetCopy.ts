/**
 * Holds the texts of the sheet that adds things to a chat, in English, Simplified Chinese and
 * Traditional Chinese. The reader picks a language and gets plain strings, or a label with a hint
 * for the entries that need both.
 */
type Row = { label: string; hint: string };
type Copy = {
  title: string;
  camera: string;
  photos: string;
  files: string;
  call: Row;
  video: Row;
  skills: Row;
  connectors: Row;
  teachHint: string;
  done: string;
};

/**
 * `Record` makes the compiler demand all three languages with all texts. `{{0}}` in `done` is left
 * for the reader to fill, so each language can place it as it needs: with 3 it gives "Done · 3"
 * and "完成 · 3 项".
 */
export const ADD_SHEET_COPY: Record<'en' | 'zh-CN' | 'zh-TW', Copy> = {
  en: {
    title: 'Add to chat',
    camera: 'Camera',
    photos: 'Photos',
    files: 'Files',
    call: { label: 'Call', hint: 'Talk with the AI by voice' },
    video: { label: 'Video call', hint: 'Face to face with an avatar that sees you' },
    skills: { label: 'Skills', hint: 'Work the way a skill says' },
    connectors: { label: 'Connectors', hint: 'Connect your apps and data' },
    teachHint: 'Do it once on the Dever EZ to make a skill',
    done: 'Done · {{0}}',
  },
  'zh-CN': {
    title: '添加到对话',
    camera: '相机',
    photos: '照片',
    files: '文件',
    call: { label: '打电话', hint: '和 AI 语音聊天' },
    video: { label: '视频通话', hint: '和人物形象面对面聊，TA 也看得到你' },
    skills: { label: '技能', hint: '按技能里的做法完成任务' },
    connectors: { label: '连接器', hint: '接入你的应用和数据' },
    teachHint: '在云电脑上做一遍，就能做成技能',
    done: '完成 · {{0}} 项',
  },
  'zh-TW': {
    title: '新增到對話',
    camera: '相機',
    photos: '照片',
    files: '檔案',
    call: { label: '打電話', hint: '和 AI 語音聊天' },
    video: { label: '視訊通話', hint: '和人物形象面對面聊，TA 也看得到你' },
    skills: { label: '技能', hint: '按技能裡的做法完成任務' },
    connectors: { label: '連接器', hint: '接入你的應用和資料' },
    teachHint: '在雲電腦上做一遍，就能做成技能',
    done: '完成 · {{0}} 項',
  },
};

/**
 * Has no declared type, so a text left out of one language is noticed only where it is read.
 */
export const STRIP_ACCESS_COPY = {
  en: { ask: 'Show recent photos', settings: 'Photo access' },
  'zh-CN': { ask: '显示最近照片', settings: '照片权限' },
  'zh-TW': { ask: '顯示最近照片', settings: '照片權限' },
};
