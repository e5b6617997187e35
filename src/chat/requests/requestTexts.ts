import { inlineCopy } from '@/i18n/inlineCopy';
import { type ContentLanguage, copyLang, type UiLanguage } from '@/i18n/languages';

type Texts = Readonly<Record<ContentLanguage, string>>;

const IMPROVE_WITH_REFERENCES: Texts = inlineCopy({
  en: 'Use the attached references to improve this app.',
  'zh-CN': '请使用我附加的资料继续完善这个应用。',
  'zh-TW': '請使用我附加的資料繼續完善這個應用程式。',
});

const CREATE: Texts = inlineCopy({
  en: 'Make me a mini-app: ',
  'zh-CN': '帮我做一个小应用:',
  'zh-TW': '幫我做一個小應用:',
});

export type CreatedFileKind = 'document' | 'spreadsheet' | 'presentation' | 'note';

const CREATE_FILE: Readonly<Record<CreatedFileKind, Texts>> = {
  document: inlineCopy({
    en: 'Create an editable Word document and save it to my Files: ',
    'zh-CN': '帮我创建一份可编辑的 Word 文档并保存到文件库：',
    'zh-TW': '幫我建立一份可編輯的 Word 文件並儲存到檔案庫：',
  }),
  spreadsheet: inlineCopy({
    en: 'Create an editable Excel spreadsheet and save it to my Files: ',
    'zh-CN': '帮我创建一份可编辑的 Excel 表格并保存到文件库：',
    'zh-TW': '幫我建立一份可編輯的 Excel 試算表並儲存到檔案庫：',
  }),
  presentation: inlineCopy({
    en: 'Create an editable PowerPoint presentation and save it to my Files: ',
    'zh-CN': '帮我创建一份可编辑的 PPT 演示文稿并保存到文件库：',
    'zh-TW': '幫我建立一份可編輯的 PPT 簡報並儲存到檔案庫：',
  }),
  note: inlineCopy({
    en: 'Create a Markdown note (.md) and save it to my Files: ',
    'zh-CN': '帮我创建一篇 Markdown 笔记（.md）并保存到文件库：',
    'zh-TW': '幫我建立一篇 Markdown 筆記（.md）並儲存到檔案庫：',
  }),
};

/** What is sent if the user attached files, but wrote nothing. */
export const improveWithReferences = (language: UiLanguage): string =>
  IMPROVE_WITH_REFERENCES[copyLang(language)];

/** How a request for a new app begins. */
export const createDraft = (language: UiLanguage): string => CREATE[copyLang(language)];

/** How a request for a new file begins. */
export const createFileDraft = (kind: CreatedFileKind, language: UiLanguage): string =>
  CREATE_FILE[kind][copyLang(language)];
