/*
 * Derives the website's host name and download address from the configured origin.
 */
import { config } from '@/config';

export const PRODUCT_WEB_URL = config.webOrigin;
export const webHost = PRODUCT_WEB_URL.replace(/^https?:\/\//, '');
export const DESKTOP_DOWNLOAD_URL = `${PRODUCT_WEB_URL}/download`;
