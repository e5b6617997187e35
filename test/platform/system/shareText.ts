/*
 * Reports every text as shared at once, without keeping it.
 */
import type * as Device from '@/platform/system/shareText';

export const shareText: typeof Device.shareText = async () => 'shared';
