import { useEffect } from 'react';
import { onBackButton } from '@/platform/screen/backButton';

const keep = () => true;

/** The phone's back button does nothing while this page is up. */
export const useHeldBack = () => useEffect(() => onBackButton(keep), []);
