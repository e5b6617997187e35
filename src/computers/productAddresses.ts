import { config } from '@/config';

export const PRODUCT_WEB_URL = config.webOrigin;
/** The same as somebody types it. */
export const webHost = PRODUCT_WEB_URL.replace(/^https?:\/\//, '');
/** Where people get the app for their computer. */
export const DESKTOP_DOWNLOAD_URL = `${PRODUCT_WEB_URL}/download`;
