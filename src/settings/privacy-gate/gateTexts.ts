/*
 * Holds the wording of the consent gate for each content language. The record's type asks for an
 * entry per language with all fields, so a new language without its texts doesn't compile. The
 * texts carry some rules of the layout: the pieces of the opening sentence have a fixed order, and
 * the titles of the documents are found by the documents' ids.
 */
import type { ContentLanguage } from '@/i18n/languages';

/**
 * The fields up to "disagree" belong to the question, those from "declinedTitle" to "reread" to
 * the card shown after declining, and the rest to the page with a document.
 */
type GateTexts = {
  title: string;
  /** One sentence in four pieces. The second links to the terms, the fourth to the privacy policy. */
  intro: readonly [string, string, string, string];
  /**
   * Follows directly after the second link. In English it ends the sentence with a full stop,
   * while the Chinese texts use a colon that leads to the points.
   */
  introEnd: string;
  /**
   * Shown in this order with a bullet before each, so the texts contain no bullets themselves.
   */
  points: readonly string[];
  abroadTitle: string;
  abroadBody: string;
  /**
   * The label of the checkbox, also read out by screen readers. Without this tick, the agree
   * button doesn't let the user through.
   */
  abroadTick: string;
  /**
   * Shown below the checkbox when the user presses agree without the tick, and gone again once the
   * box is pressed.
   */
  abroadNudge: string;
  /**
   * Names the agree button by its label, as in "Tap Agree", so a change to "agree" must be made
   * here too.
   */
  outro: string;
  agree: string;
  disagree: string;
  declinedTitle: string;
  declinedBody: string;
  exit: string;
  /**
   * Leads back to the question. A tick set before declining is still there.
   */
  reread: string;
  close: string;
  /**
   * This and "privacy" are read with the document's id as the field name, so they must be called
   * the same as those ids. They serve as page titles and leave out the brackets that the Chinese
   * links have.
   */
  terms: string;
  privacy: string;
};

/** These are legal texts, so they are shown only in the languages in which they were written. */
export const GATE_TEXTS: Readonly<Record<ContentLanguage, GateTexts>> = {
  en: {
    title: 'Your privacy',
    intro: [
      'Welcome to QEL AI. Before you start, please read the ',
      'Terms of Service',
      ' and the ',
      'Privacy Policy',
    ],
    introEnd: '.',
    points: [
      'To create your account and sign you in, we collect your phone number or email.',
      'What you send (text, pictures, files, voice) is used to write replies. Replies are AI-generated and may be wrong.',
      'Camera, microphone, photos and notifications are asked for only when you use them. You can say no, or turn them off in Settings at any time.',
      'We never sell your personal information. The third-party SDKs, how long we keep information and your rights are in the Privacy Policy.',
    ],
    abroadTitle: 'Data kept outside mainland China',
    abroadBody:
      'Your account, chats and files are kept on our servers in Taiwan, China. Under the Personal Information Protection Law this is a transfer of personal information out of mainland China. The recipient, purpose, method and your rights are in section 6 of the Privacy Policy.',
    abroadTick: 'I separately agree to this transfer',
    abroadNudge: 'Tick the box to agree to the transfer first',
    outro: 'Tap Agree to accept both.',
    agree: 'Agree',
    disagree: 'Disagree',
    declinedTitle: 'Before you go',
    declinedBody:
      'QEL AI can only be used once you accept the Terms of Service and the Privacy Policy. You can quit now and choose again next time you open the app.',
    exit: 'Quit',
    reread: 'Read again',
    close: 'Close',
    terms: 'Terms of Service',
    privacy: 'Privacy Policy',
  },
  'zh-CN': {
    title: '个人信息保护指引',
    intro: ['欢迎使用纳沃AI！使用前请仔细阅读', '《用户协议》', '和', '《隐私政策》'],
    introEnd: '：',
    points: [
      '注册和登录时，我们会收集你的手机号或邮箱，用于创建账号和验证身份。',
      '你发送的文字、图片、文件和语音用于生成回复。回复内容由 AI 生成，仅供参考。',
      '相机、麦克风、相册、通知等权限只在你用到相应功能时才申请，你可以拒绝，也可以随时在系统设置中关闭。',
      '我们不出售你的个人信息。第三方 SDK 清单、信息保存期限和你的权利详见《隐私政策》。',
    ],
    abroadTitle: '个人信息出境',
    abroadBody:
      '你的账号资料、对话记录和文件保存在我们位于中国台湾地区的服务器上。按照《个人信息保护法》，这属于向境外提供个人信息；接收方、目的、方式和你的权利见《隐私政策》第六条。',
    abroadTick: '我单独同意上述个人信息出境',
    abroadNudge: '请先勾选同意个人信息出境',
    outro: '点击「同意」即表示你已阅读并同意上述协议。',
    agree: '同意',
    disagree: '不同意',
    declinedTitle: '温馨提示',
    declinedBody:
      '需要你同意《用户协议》和《隐私政策》后，纳沃AI 才能为你提供服务。如果仍不同意，可以退出应用，下次打开时可重新选择。',
    exit: '退出应用',
    reread: '再看看',
    close: '关闭',
    terms: '用户协议',
    privacy: '隐私政策',
  },
  'zh-TW': {
    title: '個人資訊保護指引',
    intro: ['歡迎使用纳沃AI！使用前請仔細閱讀', '《使用者協議》', '和', '《隱私權政策》'],
    introEnd: '：',
    points: [
      '註冊和登入時，我們會收集你的手機號碼或電子郵件，用於建立帳號和驗證身分。',
      '你傳送的文字、圖片、檔案和語音用於產生回覆。回覆內容由 AI 生成，僅供參考。',
      '相機、麥克風、相簿、通知等權限只在你用到相應功能時才申請，你可以拒絕，也可以隨時在系統設定中關閉。',
      '我們不出售你的個人資訊。第三方 SDK 清單、資訊保存期限和你的權利詳見《隱私權政策》。',
    ],
    abroadTitle: '個人資訊出境',
    abroadBody:
      '你的帳號資料、對話紀錄和檔案儲存在我們位於中國台灣地區的伺服器上。依照《個人資訊保護法》，這屬於向境外提供個人資訊；接收方、目的、方式和你的權利見《隱私權政策》第六條。',
    abroadTick: '我單獨同意上述個人資訊出境',
    abroadNudge: '請先勾選同意個人資訊出境',
    outro: '點選「同意」即表示你已閱讀並同意上述協議。',
    agree: '同意',
    disagree: '不同意',
    declinedTitle: '溫馨提示',
    declinedBody:
      '需要你同意《使用者協議》和《隱私權政策》後，纳沃AI 才能為你提供服務。如果仍不同意，可以退出應用程式，下次開啟時可重新選擇。',
    exit: '退出應用程式',
    reread: '再看看',
    close: '關閉',
    terms: '使用者協議',
    privacy: '隱私權政策',
  },
};
