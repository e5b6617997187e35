import { config } from '@/config';

/** WeChat returns to the app under a scheme made of its id there. */
const RETURN_SCHEME = /^wx[\da-f]{16}:/i;

const host = new URL(config.webOrigin).host.replace(/^www\./, '').replace(/[^\w-]/g, '\\$&');
const RETURN_PAGE = new RegExp(`^(?:https?://(?:www\\.)?${host})?/wx(?:[/?#]|$)`, 'i');

/** A link by which WeChat comes back with its answer. It opens no page. */
export const isWeChatCallback = (address: string) => RETURN_SCHEME.test(address) || RETURN_PAGE.test(address);
