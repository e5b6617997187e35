import { useEffect } from 'react';
import { onBackButton } from '@/platform/screen/backButton';

const keep = () => true;

export const useDisabledBackButton = () => useEffect(() => onBackButton(keep), []);
