import { inlineCopy, inlineFmt, inlineText } from '@/i18n/inlineCopy';
import { type ContentLanguage, copyLang, toUiLanguage } from '@/i18n/languages';
import { isRecord } from '@/lib/isRecord';
import { byokProvider } from './modelKeyProviders';
import type { ModelKey } from './useModelKeys';

const english = {
  title: 'API keys',
  saved: 'Your keys',
  add: 'Add a key',
  custom: 'Other (OpenAI-compatible)',
  note: 'Replies on your own key use no credits; your provider bills you for usage. Images, video and other features still use credits.',
  models: (count: number) => (count === 1 ? inlineText('1 model') : inlineFmt('{{0}} models', [count])),
  noModels: 'No models chosen',
  keyLabel: 'API key',
  keyHint: (provider: string) =>
    inlineFmt('Stored encrypted and only used to call {{0}} for you. It is never shown again after saving.', [
      provider,
    ]),
  keyHintCustom:
    'Stored encrypted and only used to call this endpoint for you. It is never shown again after saving.',
  baseUrl: 'API address',
  baseUrlHint: 'An OpenAI-compatible endpoint (Chat Completions), e.g. https://api.together.xyz/v1',
  save: 'Save',
  checking: 'Checking the key…',
  pickHint: 'Models you tick appear in the chat’s model menu.',
  search: 'Search or enter a model ID',
  addTyped: (id: string) => inlineFmt('Add “{{0}}”', [id]),
  more: (count: number) => inlineFmt('{{0}} more — type to narrow the list.', [count]),
  listFailed: 'Couldn’t get the model list from the provider. Enter a model ID above to add it.',
  remove: 'Delete key',
  deleteConfirm: 'Delete this key?',
  deleteMessage: 'Chats can no longer use its models.',
  menuGroup: 'Your API keys',
  errors: {
    KEY_REJECTED:
      'The provider rejected this key. Check that it was copied in full and the account has credit.',
    ENDPOINT_UNREACHABLE: 'Couldn’t reach this address. Try again later or check it.',
    INVALID_URL: 'Invalid address: use a public https:// URL.',
    INVALID_KEY: 'That doesn’t look like a valid key.',
    INVALID_MODEL: 'That doesn’t look like a model ID.',
    TOO_MANY_KEYS: 'You’ve reached the maximum number of keys.',
    TOO_MANY_MODELS: 'Too many models chosen. Choose fewer.',
    UNAVAILABLE: 'Your own API keys aren’t available here.',
    NOT_FOUND: 'This key was deleted.',
  },
};

export type ModelKeysCopy = typeof english;

const COPIES: Readonly<Record<ContentLanguage, ModelKeysCopy>> = inlineCopy({
  en: english,
  'zh-CN': {
    title: 'API 密钥',
    saved: '我的密钥',
    add: '添加密钥',
    custom: '其他（兼容 OpenAI）',
    note: '用自己密钥的回复不扣积分，由服务商按用量收费；生图、视频等功能照常扣积分。',
    models: (count) => `${count} 个模型`,
    noModels: '还没选模型',
    keyLabel: 'API 密钥',
    keyHint: (provider) => `加密保存，只用来替你调用 ${provider}，保存后不再显示。`,
    keyHintCustom: '加密保存，只用来替你调用这个接口，保存后不再显示。',
    baseUrl: '接口地址',
    baseUrlHint: '兼容 OpenAI（Chat Completions）的地址，例如 https://api.together.xyz/v1',
    save: '保存',
    checking: '正在验证密钥…',
    pickHint: '勾选的模型会出现在聊天的模型菜单里。',
    search: '搜索或输入模型 ID',
    addTyped: (id) => `添加「${id}」`,
    more: (count) => `还有 ${count} 个，输入关键词缩小范围。`,
    listFailed: '没能从服务商取到模型列表，可在上方输入模型 ID 添加。',
    remove: '删除密钥',
    deleteConfirm: '删除这个密钥？',
    deleteMessage: '聊天将不能再用它的模型。',
    menuGroup: '我的密钥',
    errors: {
      KEY_REJECTED: '服务商拒绝了这个密钥，请检查是否复制完整、账户是否还有余额。',
      ENDPOINT_UNREACHABLE: '连不上这个地址，请稍后再试或检查地址。',
      INVALID_URL: '地址无效：需要以 https:// 开头的公开地址。',
      INVALID_KEY: '密钥格式不对。',
      INVALID_MODEL: '模型 ID 格式不对。',
      TOO_MANY_KEYS: '密钥数量已达上限。',
      TOO_MANY_MODELS: '选的模型太多了，请少选一些。',
      UNAVAILABLE: '这里暂时不能使用自己的密钥。',
      NOT_FOUND: '这个密钥已被删除。',
    },
  },
  'zh-TW': {
    title: 'API 金鑰',
    saved: '我的金鑰',
    add: '新增金鑰',
    custom: '其他（相容 OpenAI）',
    note: '用自己金鑰的回覆不扣積分，由服務商按用量收費；生圖、影片等功能照常扣積分。',
    models: (count) => `${count} 個模型`,
    noModels: '還沒選模型',
    keyLabel: 'API 金鑰',
    keyHint: (provider) => `加密儲存，只用來替你呼叫 ${provider}，儲存後不再顯示。`,
    keyHintCustom: '加密儲存，只用來替你呼叫這個介面，儲存後不再顯示。',
    baseUrl: '介面位址',
    baseUrlHint: '相容 OpenAI（Chat Completions）的位址，例如 https://api.together.xyz/v1',
    save: '儲存',
    checking: '正在驗證金鑰…',
    pickHint: '勾選的模型會出現在聊天的模型選單裡。',
    search: '搜尋或輸入模型 ID',
    addTyped: (id) => `新增「${id}」`,
    more: (count) => `還有 ${count} 個，輸入關鍵字縮小範圍。`,
    listFailed: '沒能從服務商取得模型列表，可在上方輸入模型 ID 新增。',
    remove: '刪除金鑰',
    deleteConfirm: '刪除這個金鑰？',
    deleteMessage: '聊天將不能再用它的模型。',
    menuGroup: '我的金鑰',
    errors: {
      KEY_REJECTED: '服務商拒絕了這個金鑰，請檢查是否複製完整、帳戶是否還有餘額。',
      ENDPOINT_UNREACHABLE: '連不上這個位址，請稍後再試或檢查位址。',
      INVALID_URL: '位址無效：需要以 https:// 開頭的公開位址。',
      INVALID_KEY: '金鑰格式不對。',
      INVALID_MODEL: '模型 ID 格式不對。',
      TOO_MANY_KEYS: '金鑰數量已達上限。',
      TOO_MANY_MODELS: '選的模型太多了，請少選一些。',
      UNAVAILABLE: '這裡暫時不能使用自己的金鑰。',
      NOT_FOUND: '這個金鑰已被刪除。',
    },
  },
});

export const modelKeysCopy = (language: string): ModelKeysCopy => COPIES[copyLang(toUiLanguage(language))];

export const providerName = (id: string | null | undefined, copy: ModelKeysCopy): string =>
  id === 'custom' ? copy.custom : (byokProvider(id)?.name ?? id ?? '');

export const modelKeyName = ({ name, provider }: ModelKey, copy: ModelKeysCopy): string =>
  name || providerName(provider, copy);

const textIn = (value: unknown, name: string): string | null => {
  const text = isRecord(value) ? value[name] : null;
  return typeof text === 'string' && text ? text : null;
};

/** The server sends a known error code as `detail` of its response. */
export function modelKeysError(error: unknown, language: string, fallback: string): string {
  const detail = isRecord(error) ? textIn(error.responseBody, 'detail') : null;
  const code = detail ?? textIn(error, 'code') ?? textIn(error, 'message');
  const { errors } = modelKeysCopy(language);
  return Object.entries(errors).find(([known]) => known === code)?.[1] ?? fallback;
}
