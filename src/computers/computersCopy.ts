/*
 * Holds the wording of the computer screens in English, Simplified Chinese and Traditional
 * Chinese, and names the kind of a device. The English object sets the shape: its type is what the
 * table and the hook are typed with. Entries that need a value, or that are put together when
 * used, are functions, so callers must call them, while the rest are plain strings. Components get
 * their wording from `useComputersCopy` and hand it on to `deviceKind`, which is no hook and can't
 * fetch it itself.
 */
import type { LocalDevice } from '@/api/endpoints/devices/computers';
import { type InlineCopyTable, inlineFmt, inlineText } from '@/i18n/inlineCopy';
import { useCopy } from '@/i18n/useCopy';
import { DESKTOP_DOWNLOAD_URL, PRODUCT_WEB_URL, webHost } from './productAddresses';

/**
 * Written out as text in the steps for linking, for people to type on another device, so it is
 * built from the web host, not from a full address.
 */
const downloadPage = `${webHost}/download`;

/**
 * A new entry here becomes part of `ComputersCopy`, so the two Chinese objects need it as well.
 * Sentences with values use numbered slots such as `{{0}}`, filled from the array in order; the
 * Chinese ones insert the values directly.
 */
const english = {
  computers: 'Computers',
  add: 'Add computer',
  addServer: 'Add server',
  terminal: 'Terminal',
  choose: 'Choose computer',
  online: 'Online',
  offlineBody: 'Open QEL AI on this computer and connect it to the internet. It reconnects here on its own.',
  server: 'Server',
  mineGroup: 'My computers',
  serverGroup: 'Servers',
  browserGroup: 'Browser',
  cloudDetail: 'Online · Browses the web and keeps files for you',
  offline: 'Offline',
  // `time` is inserted as it comes, so the caller has to format it for the language.
  lastOnline: (time: string) => inlineFmt('Offline · last online {{0}}', [time]),
  loginsDetail: 'Saved accounts the AI fills in when it browses',
  note: 'Sign in to QEL AI on a computer and it shows up here.',
  removeConfirm: 'Remove',
  notLinked: "This computer isn't linked to your account",
  noScreen: 'This server has no screen',
  noScreenBody: 'The AI can run commands and work with files on it, but there is no screen to show.',
  edit: 'Edit',
  done: 'Done',
  remove: 'Remove',
  removeThis: 'Remove this computer',
  removeTitle: (name: string) => inlineFmt('Remove “{{0}}”?', [name]),
  removeBody:
    'It leaves your computers, and the AI and remote view can no longer use it. To add it back, sign in to QEL AI again on that computer.',
  removeFailed: "Couldn't remove it. Try again.",
  view: 'View',
  rename: 'Rename',
  renameTitle: 'Rename computer',
  save: 'Save',
  renameFailed: "Couldn't rename it. Try again.",
  nameReserved: 'That name belongs to the Dever EZ. Try another.',
  removing: 'Removing…',
  more: 'More',
  cancel: 'Cancel',
  pageTitle: 'Let QEL AI use your computer',
  intro:
    'The QEL AI desktop app runs on your own computer, where the AI can run commands, work with files and use apps. Once the computer signs in to the same account, you can put it to work and watch its screen from your phone.',
  /**
   * Steps for linking a computer. `identity`: how the account is shown, such as by its e-mail address; may be
   * empty.
   */
  steps: (identity: string) => [
    inlineFmt('On the computer, open {{0}} in a browser and get the Windows or Mac app', [downloadPage]),
    identity
      ? inlineFmt('Open QEL AI and sign in with {{0}}', [identity])
      : inlineText('Open QEL AI and sign in with the account on this phone'),
    inlineText('The computer then shows up in your computers; choose it at the top of a chat'),
  ],
  // A function, like `steps` and `shareText`, so the text is looked up at each call and not once
  // when the module loads.
  webNote: () =>
    inlineFmt('Only want to chat on a computer? Open {{0}} in a browser, nothing to install', [webHost]),
  artAccount: 'Same account',
  artComputer: 'Your computer',
  copy: 'Copy download link',
  share: 'Send to computer',
  copied: 'Download link copied',
  copyFailed: 'Could not copy, try again',
  // Slot 0 is the desktop download and slot 1 the web address; the line break between them is part
  // of the shared message.
  shareText: () =>
    inlineFmt('QEL AI desktop app: {{0}}\nOn the web: {{1}}', [DESKTOP_DOWNLOAD_URL, PRODUCT_WEB_URL]),
};
/**
 * Derived from the object, so it can't drift from the English entries. Strings are typed as
 * `string`, not as their exact English text, which lets translations fit.
 */
export type ComputersCopy = typeof english;

/**
 * `en` is the same object that gives the type. The parameters in the Chinese functions have no
 * annotations because they take their types from this table.
 */
const computersCopy: InlineCopyTable<ComputersCopy> = {
  'zh-CN': {
    computers: '电脑',
    add: '添加电脑',
    addServer: '添加服务器',
    terminal: '终端',
    choose: '选择电脑',
    online: '在线',
    offlineBody: '在这台电脑上打开纳沃AI 并连上网络，它就会自动重新连接。',
    server: '服务器',
    mineGroup: '我的电脑',
    serverGroup: '服务器',
    browserGroup: '浏览器',
    cloudDetail: '在线 · 帮你浏览网页、保存文件',
    offline: '离线',
    lastOnline: (time) => `离线 · 上次在线：${time}`,
    loginsDetail: 'AI 浏览网页时自动填写的已存账号',
    note: '在电脑上登录纳沃AI 后，电脑就会出现在这里。',
    removeConfirm: '确认移除',
    notLinked: '你的账号没有关联这台电脑',
    noScreen: '这台服务器没有屏幕',
    noScreenBody: 'AI 可以在上面运行命令、处理文件，但没有画面可以显示。',
    edit: '编辑',
    done: '完成',
    remove: '移除',
    removeThis: '移除这台电脑',
    removeTitle: (name) => `移除“${name}”？`,
    removeBody:
      '它会从你的电脑中移除，AI 和远程查看都不能再使用它。要重新添加，请在那台电脑上再次登录纳沃AI。',
    removeFailed: '没能移除，请重试',
    view: '查看',
    rename: '重命名',
    renameTitle: '重命名电脑',
    save: '保存',
    renameFailed: '没能重命名，请重试',
    nameReserved: '这个名称属于云电脑，请换一个。',
    removing: '正在移除…',
    more: '更多',
    cancel: '取消',
    pageTitle: '让纳沃AI 使用你的电脑',
    intro:
      '纳沃AI 桌面版运行在你自己的电脑上，AI 可以在上面运行命令、处理文件、使用应用。电脑登录同一账号后，你就能用手机给它派任务、查看它的屏幕。',
    // As in English, an empty `identity` switches the second step to "the account on this phone",
    // so no gap appears where the name would be. The steps must stay in this order, since each
    // relies on the one before.
    steps: (identity) => [
      `在电脑的浏览器中打开 ${downloadPage}，下载 Windows 或 Mac 版应用`,
      identity ? `打开纳沃AI，用 ${identity} 登录` : '打开纳沃AI，用这部手机上的账号登录',
      '电脑随后会出现在你的电脑列表中，在对话顶部选择它即可',
    ],
    webNote: () => `只想在电脑上聊天？在浏览器中打开 ${webHost} 即可，无需安装`,
    artAccount: '同一账号',
    artComputer: '你的电脑',
    copy: '复制下载链接',
    share: '发送到电脑',
    copied: '下载链接已复制',
    copyFailed: '没能复制，请重试',
    shareText: () => `纳沃AI 桌面版：${DESKTOP_DOWNLOAD_URL}\n网页版：${PRODUCT_WEB_URL}`,
  },
  'zh-TW': {
    computers: '電腦',
    add: '新增電腦',
    addServer: '新增伺服器',
    terminal: '終端機',
    choose: '選擇電腦',
    online: '線上',
    offlineBody: '在這台電腦上開啟纳沃AI 並連上網路，它就會自動重新連線。',
    server: '伺服器',
    mineGroup: '我的電腦',
    serverGroup: '伺服器',
    browserGroup: '瀏覽器',
    cloudDetail: '線上 · 幫你瀏覽網頁、儲存檔案',
    offline: '離線',
    lastOnline: (time) => `離線 · 上次上線：${time}`,
    loginsDetail: 'AI 瀏覽網頁時自動填寫的已存帳號',
    note: '在電腦上登入纳沃AI 後，電腦就會出現在這裡。',
    removeConfirm: '確認移除',
    notLinked: '你的帳號沒有連結這台電腦',
    noScreen: '這台伺服器沒有螢幕',
    noScreenBody: 'AI 可以在上面執行指令、處理檔案，但沒有畫面可以顯示。',
    edit: '編輯',
    done: '完成',
    remove: '移除',
    removeThis: '移除這台電腦',
    // Traditional Chinese has its own wording and quotation marks, here 「」 where the Simplified
    // text has “”, so a change to one has to be written separately for the other.
    removeTitle: (name) => `移除「${name}」？`,
    removeBody:
      '它會從你的電腦中移除，AI 和遠端檢視都不能再使用它。要重新新增，請在那台電腦上再次登入纳沃AI。',
    removeFailed: '無法移除，請重試',
    view: '檢視',
    rename: '重新命名',
    renameTitle: '重新命名電腦',
    save: '儲存',
    renameFailed: '無法重新命名，請重試',
    nameReserved: '這個名稱屬於雲電腦，請換一個。',
    removing: '正在移除…',
    more: '更多',
    cancel: '取消',
    pageTitle: '讓纳沃AI 使用你的電腦',
    intro:
      '纳沃AI 桌面版在你自己的電腦上執行，AI 可以在上面執行指令、處理檔案、使用應用程式。電腦登入同一帳號後，你就能用手機交辦任務、查看它的螢幕。',
    steps: (identity) => [
      `在電腦的瀏覽器中開啟 ${downloadPage}，下載 Windows 或 Mac 版應用程式`,
      identity ? `開啟纳沃AI，用 ${identity} 登入` : '開啟纳沃AI，用這支手機上的帳號登入',
      '電腦隨後會出現在你的電腦清單中，在對話頂部選擇它即可',
    ],
    webNote: () => `只想在電腦上聊天？在瀏覽器中開啟 ${webHost} 即可，無需安裝`,
    artAccount: '同一帳號',
    artComputer: '你的電腦',
    copy: '複製下載連結',
    share: '傳送到電腦',
    copied: '下載連結已複製',
    copyFailed: '無法複製，請重試',
    shareText: () => `纳沃AI 桌面版：${DESKTOP_DOWNLOAD_URL}\n網頁版：${PRODUCT_WEB_URL}`,
  },
  en: english,
};

export const useComputersCopy = (): ComputersCopy => useCopy(computersCopy);

/**
 * Several spellings lead to one label: "win32" and "windows" both give "Windows". Keys must be
 * lower case, because the lookup lowers the platform first.
 */
const PLATFORMS: ReadonlyMap<string, string> = new Map([
  ['windows', 'Windows'],
  ['win32', 'Windows'],
  ['macos', 'Mac'],
  ['darwin', 'Mac'],
  ['linux', 'Linux'],
]);

/**
 * A known platform wins over `headless`, so a Linux machine without a screen is "Linux", not
 * "Server". An unknown or missing platform gives "Server" if headless and otherwise an empty
 * string, which callers have to expect.
 */
export const deviceKind = ({ platform, headless }: LocalDevice, copy: ComputersCopy): string =>
  PLATFORMS.get(platform?.toLowerCase() ?? '') ?? (headless ? copy.server : '');
