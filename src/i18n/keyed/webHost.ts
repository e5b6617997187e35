import { config } from '@/config';

/** The product's web site as somebody types it: some texts send people there. */
export const webHost = config.webOrigin.replace(/^https?:\/\//, '');
