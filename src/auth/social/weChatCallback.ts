import { config } from '@/config';

/** WeChat returns to the app by a URL scheme that contains the app's id at WeChat. */
const RETURN_SCHEME = /^wx[\da-f]{16}:/i;

const host = new URL(config.webOrigin).host.replace(/^www\./, '').replace(/[^\w-]/g, '\\$&');
const RETURN_PAGE = new RegExp(`^(?:https?://(?:www\\.)?${host})?/wx(?:[/?#]|$)`, 'i');

/** Whether a link is WeChat's answer to a sign-in. Such links open no page. */
export const isWeChatCallback = (address: string) => RETURN_SCHEME.test(address) || RETURN_PAGE.test(address);
