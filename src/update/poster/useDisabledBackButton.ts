import { useEffect } from 'react';
import { onBackButton } from '@/platform/screen/backButton';

const stayOnPage = () => true;

export const useDisabledBackButton = () => useEffect(() => onBackButton(stayOnPage), []);
