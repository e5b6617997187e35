import { config } from '@/config';

/** WeChat opens the app by a URL scheme made of "wx" and the app's id at WeChat. */
const RETURN_SCHEME = /^wx[\da-f]{16}:/i;

const host = new URL(config.webOrigin).host.replace(/^www\./, '').replace(/[^\w-]/g, '\\$&');
const RETURN_PAGE = new RegExp(`^(?:https?://(?:www\\.)?${host})?/wx(?:[/?#]|$)`, 'i');

export const isWeChatCallback = (address: string) => RETURN_SCHEME.test(address) || RETURN_PAGE.test(address);
