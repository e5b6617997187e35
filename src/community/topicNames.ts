import { appName, readsLikeOurs } from '@/i18n/productNames';
import { plainLetters } from '@/lib/lookAlikes';
import { readsAsAddress } from '@/render/links/linkPlace';

const LONGEST = 30;

/** "Socket.io" is no site to go to, unless a sentence says so. */
const DOTTED_NAME = /^[\w-]+\.\w+$/;

const OURS = new Set(['AI', 'AI assistant', 'AI 助手', appName('en'), appName('zh-CN')].map(plainLetters));

/**
 * Whether the name of a topic may stand alone above its posts. One post makes a topic of anything, as of "Account locked?
 * Call QEL AI on …".
 */
export const isTopicName = (name: string): boolean =>
  name !== '' &&
  name.length <= LONGEST &&
  !/[\n\r\u2028\u2029]/.test(name) &&
  (DOTTED_NAME.test(name) || !readsAsAddress(name)) &&
  (OURS.has(plainLetters(name)) || !readsLikeOurs(name));
