import { useEffect } from 'react';
import { onBackButton } from '@/platform/screen/backButton';

const keep = () => true;

/** Disables the back button. */
export const useHeldBack = () => useEffect(() => onBackButton(keep), []);
